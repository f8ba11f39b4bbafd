import { router, useLocalSearchParams } from "expo-router";
import { useAuth } from "@/identity/useAuth";
import { NameBadges } from "@/levels/NameBadges";
import { readId, trimmed } from "@/lib/read";
import { useBlockedIds } from "@/members/blocked/useBlockedIds";
import { convAvatar, convName, getMessageReactions } from "@/services/chat/messages";
import { memberOpener } from "@/ui/navigation/navigate";
import { useMembersOnly } from "@/ui/navigation/useMembersOnly";
import { Page } from "@/ui/Page";
import { membersLine, presenceLabel, receiptShopContext, shopIdOf } from "../conversation.rules";
import { canSwipeDelete } from "../inbox/swipe.rules";
import { callName, nameIn, namesPeople, personIn } from "../messages/people.rules";
import { dmAllowsPolls } from "../polls/polls.rules";
import { chatReceipt } from "../thread/receipts.rules";
import type { ChatMessage } from "../types.rules";
import { ChatScreen } from "./ChatScreen";
import { conversationReport, messageReport } from "./reports.rules";
import { isOwnPoll } from "./shared";
import { useDirectActions } from "./useDirectActions";
import { useDirectThread } from "./useDirectThread";

const NO_BADGES = {};

/** A direct conversation: between two members, in a group, or with a shop. */
export function ChatThread() {
  const params = useLocalSearchParams();
  const { user } = useAuth();
  const signedIn = useMembersOnly();
  const id = readId(params.id);
  const me = user?.sub ?? null;
  // The key resets the thread: no message or draft may carry over to another chat or account.
  return signedIn ? <DirectChat key={`${id}/${me}`} id={id} me={me} givenName={trimmed(params.name)} /> : <Page />;
}

function DirectChat({ id, me, givenName }: { id: string; me: string | null; givenName: string }) {
  const { thread, api, page, conversation } = useDirectThread(id, me);
  const actions = useDirectActions(id, thread, conversation);
  const blockedUserIds = useBlockedIds();

  const participants = conversation?.participants;
  const name = conversation ? convName(conversation, me) : givenName || "Chat";
  const shop = receiptShopContext(conversation);
  const shopId = shopIdOf(conversation);
  const oneToOne = !conversation?.isGroup && !conversation?.boothSnapshot;
  const other = oneToOne ? participants?.find(({ userId }) => userId !== me) : undefined;
  const handle = other?.username ? `@${other.username}` : name;
  const presence = other && (page?.presence ?? presenceLabel(conversation?.presence));
  const namesSenders = !!conversation?.isGroup && namesPeople(shop);
  const isGroup = dmAllowsPolls(conversation);

  const senderName = (message: ChatMessage | undefined) =>
    nameIn(participants, message?.senderUserId) || message?.senderUsername || "";

  function senderOf(message: ChatMessage) {
    const person = personIn(participants, message.senderUserId);
    const sender = { name: senderName(message), avatar: person?.avatar ?? null, badges: person ?? NO_BADGES };
    return namesSenders && sender.name ? sender : null;
  }

  const openOther = memberOpener(other?.username);
  const viewShop =
    shopId && !shop?.viewerIsShop
      ? { label: "View shop", onPress: () => router.push({ pathname: "/shop/[id]", params: { id: shopId } }) }
      : null;

  return (
    <ChatScreen
      thread={thread}
      page={page}
      header={{
        name,
        avatar: conversation ? convAvatar(conversation, me) : undefined,
        online: presence?.online,
        status: presence ? presence.label : membersLine(conversation, me, shop),
        badges: other && <NameBadges of={other} interactive={false} />,
        onPressWho: openOther,
      }}
      list={{
        participants,
        shop,
        blockedUserIds,
        receipt: chatReceipt(thread.messages, me, participants, shop),
        senderOf,
        onPressSender: (message) => memberOpener(personIn(participants, message.senderUserId)?.username)?.(),
        canClosePoll: (message) => isOwnPoll(message, me),
        emptyText: "No messages yet — say hi. 👋",
      }}
      extras={{
        api,
        canPin: true,
        polls: isGroup,
        mutes: isGroup,
        voice: true,
        nameOf: (userId) => callName(userId, "Member", me, participants, shop),
      }}
      sheets={{
        authorOf: (message) => senderOf(message)?.name,
        onDeleteOwn: actions.deleteOwn,
        fetchReactions: (message) => getMessageReactions(id, message.id),
        onPickItem: actions.sendItem,
      }}
      menu={{
        view: openOther ? { label: "View profile", onPress: openOther } : viewShop,
        mute: conversation && { muted: actions.muted, onMute: actions.mute },
        onDelete: conversation && canSwipeDelete(conversation) ? () => actions.deleteChat(name) : null,
        block: other && {
          handle,
          blocked: blockedUserIds.has(other.userId),
          onBlock: (blocked) => actions.block(other.userId, handle, blocked),
        },
      }}
      reportOf={(message) => messageReport(message, senderName(message) || (other && name))}
      reportOfChat={() => conversationReport(id, thread.messages, me, (message) => senderName(message) || givenName)}
    />
  );
}
