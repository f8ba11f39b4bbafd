import { onboardingSaveReason } from "@/identity/analytics/reasons.rules";
import { pressSave, useSavedIds } from "@/services/users/saves";
import { useToast } from "@/ui/toast/useToast";
import { pressFollow, useFollows } from "../follows/useFollow";
import { useCandidates } from "./useCandidates";

const countOf = (before: string[] = [], listed: { id: string }[] = [], isOn: (id: string) => boolean) =>
  [...new Set([...before, ...listed.map(({ id }) => id)])].filter(isOn).length;

export function useFollowStep(selfId: string, onError: (reason: string) => void) {
  const { lists, people, fromSuggestions, failures } = useCandidates(selfId);
  const toast = useToast();
  const isFollowed = useFollows();
  const isSaved = useSavedIds("service");
  const followsMember = (id: string) => isFollowed(id, !!lists?.followed.includes(id));
  const followsShop = (id: string) => isSaved(id, !!lists?.followedShops.includes(id));

  function fail(error: unknown, words: string) {
    onError(onboardingSaveReason(error));
    toast(words, "error");
  }

  return {
    people,
    shops: lists?.shops,
    fromSuggestions,
    failures,
    count: countOf(lists?.followed, people, followsMember) + countOf(lists?.followedShops, lists?.shops, followsShop),
    followsMember,
    followsShop,
    toggleMember(id: string) {
      const on = !followsMember(id);
      pressFollow(id, on).catch((error) => fail(error, `Could not ${on ? "follow" : "unfollow"} — try again`));
    },
    toggleShop(id: string) {
      pressSave("service", id, !followsShop(id)).catch((error) =>
        fail(error, "Could not follow that shop — try again"),
      );
    },
  };
}
