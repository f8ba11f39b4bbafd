import { useOpenChat } from "@/chat/useOpenChat";
import { isOrganizerPage } from "@/levels/organizers.rules";
import { BellButton } from "@/members/follows/BellButton";
import type { useFollowBell } from "@/members/follows/useFollowBell";
import { tap } from "@/platform/haptics";
import type { Member } from "@/services/users/members";
import { switchedOn } from "@/ui/kit/switchedOn";
import { HEAD_BUTTON, HeadButton, HeadIcon } from "../HeadButtons";

type Props = { member: Member; handle: string; follow: ReturnType<typeof useFollowBell> };

/** The buttons on a member's page: follow, meet alerts and message. */
export function MemberActions({ member, handle, follow }: Props) {
  const { state, busy, toggleFollow, toggleBell } = follow;
  return (
    <>
      <HeadButton
        testID="profile-follow"
        label={state.following ? "Following" : "Follow"}
        filled={!state.following}
        {...switchedOn(state.following)}
        onPress={toggleFollow}
      />
      {state.following ? (
        <BellButton state={state} busy={busy} onPress={toggleBell} name={handle || "them"} size={HEAD_BUTTON} />
      ) : null}
      {member.username && !isOrganizerPage(member) ? <MessageButton {...member} /> : null}
    </>
  );
}

function MessageButton({ username, displayName }: Pick<Member, "username" | "displayName">) {
  const { openChat, opening } = useOpenChat("Could not open a conversation");
  return (
    <HeadIcon
      testID="profile-message"
      icon="chatbubble-outline"
      label={`Message ${displayName || username}`}
      disabled={opening}
      onPress={() => {
        tap();
        openChat(username ?? "");
      }}
    />
  );
}
