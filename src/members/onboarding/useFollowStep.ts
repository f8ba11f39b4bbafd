import { onboardingSaveReason } from "@/identity/analytics/reasons.rules";
import { followMember, unfollowMember } from "@/services/users/follows";
import { toggleBookmark } from "@/services/users/interactions";
import { type Toggles, useToggles } from "@/ui/load/useToggles";
import { useToast } from "@/ui/toast/useToast";
import { useCandidates } from "./useCandidates";

/** Combines the follows from before this step with the changes made in it. */
function followsOf(toggles: Toggles, before: string[] = [], listed: { id: string }[] = []) {
  const isOn = (id: string) => toggles.choice(id)?.on ?? before.includes(id);
  const count = [...new Set([...before, ...listed.map(({ id }) => id)])].filter(isOn).length;
  return { isOn, count };
}

export function useFollowStep(selfId: string, onError: (reason: string) => void) {
  const { lists, people, fromSuggestions, failures } = useCandidates(selfId);
  const toast = useToast();
  const memberToggles = useToggles(async (id, on) => {
    await (on ? followMember(id) : unfollowMember(id));
    return on;
  });
  const shopToggles = useToggles((id, on) => toggleBookmark("service", id, on));
  const members = followsOf(memberToggles, lists?.followed, people);
  const marked = followsOf(shopToggles, lists?.followedShops, lists?.shops);

  async function toggle(toggles: Toggles, id: string, on: boolean, failure: string) {
    try {
      await toggles.toggle(id, on);
    } catch (error) {
      onError(onboardingSaveReason(error));
      toast(failure, "error");
    }
  }

  return {
    people,
    shops: lists?.shops,
    fromSuggestions,
    failures,
    count: members.count + marked.count,
    followsMember: members.isOn,
    followsShop: marked.isOn,
    toggleMember(id: string) {
      const on = !members.isOn(id);
      void toggle(memberToggles, id, on, `Could not ${on ? "follow" : "unfollow"} — try again`);
    },
    toggleShop(id: string) {
      void toggle(shopToggles, id, !marked.isOn(id), "Could not follow that shop — try again");
    },
  };
}
