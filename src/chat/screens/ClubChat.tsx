import { router, useLocalSearchParams } from "expo-router";
import { useWindowDimensions } from "react-native";
import { groupIcon } from "@/clubs/chat/groups.rules";
import { useAuth } from "@/identity/useAuth";
import { type Raw, readId } from "@/lib/read";
import { dotted } from "@/lib/text";
import { getClubChatReactions } from "@/services/clubs/chatMessages";
import { listClubMembersPage } from "@/services/clubs/members";
import { useAppWidth } from "@/ui/appWidth";
import { useLoad } from "@/ui/load/useLoad";
import { OfficialClubMark } from "@/ui/marks/OfficialClubMark";
import { memberOpener } from "@/ui/navigation/navigate";
import { useMembersOnly } from "@/ui/navigation/useMembersOnly";
import { Page } from "@/ui/Page";
import { groupChoiceBadge } from "../clubChatLevels.rules";
import { nameIn } from "../messages/people.rules";
import { chatReceipt } from "../thread/receipts.rules";
import { ChatScreen } from "./ChatScreen";
import { ADMINS_ONLY, participantsOf } from "./clubGroup.rules";
import { clubMessageReport, clubSenderName } from "./reports.rules";
import { isOwnPoll } from "./shared";
import { useClubActions } from "./useClubActions";
import { useClubThread } from "./useClubThread";

const NOBODY: ReadonlySet<string> = new Set();

/**
 * The longest placeholder that fits is used, since on phones an empty field grows to two lines for one that doesn't.
 */
const PLACEHOLDERS = [
  { text: "Message the club… @ to mention", needs: 230 },
  { text: "Message… @ to mention", needs: 165 },
];
/** The width that the composer's buttons and margins take. */
const BESIDE_FIELD = 168;

/** One chat group of a club. Every page also says what the member may do there. */
export function ClubChat() {
  const params = useLocalSearchParams();
  const { user } = useAuth();
  const signedIn = useMembersOnly();
  const groupId = readId(params.groupId);
  const me = user?.sub ?? null;
  // The key resets the thread: no message or draft may carry over to another chat or account.
  return signedIn ? <GroupChat key={`${groupId}/${me}`} groupId={groupId} me={me} params={params} /> : <Page />;
}

function GroupChat({ groupId, me, params }: { groupId: string; me: string | null; params: Raw }) {
  const chat = useClubThread(groupId, me, params);
  const actions = useClubActions(groupId, chat);
  const { thread, api, page, group } = chat;
  const { clubId, clubName, choice } = group;
  const members = useLoad(async () => (clubId ? (await listClubMembersPage(clubId)).members : null), [clubId]);

  const room = (useAppWidth() - BESIDE_FIELD) / useWindowDimensions().fontScale;
  const canPost = group.canPost !== false;
  const canModerate = !!page?.canModerate;
  const participants = participantsOf(page?.readers ?? [], thread.messages);
  const openClub = clubId ? () => router.push({ pathname: "/club/[id]", params: { id: clubId } }) : undefined;

  return (
    <ChatScreen
      thread={thread}
      page={page}
      canModerate={canModerate}
      header={{
        name: group.name || "Club chat",
        icon: groupIcon(group.icon),
        status: dotted(clubName, choice && groupChoiceBadge(choice)),
        statusMarkAfter: clubName,
        statusMark: <OfficialClubMark club={{ official: group.official }} nameSize={12} />,
        onPressWho: openClub,
      }}
      list={{
        participants,
        shop: null,
        blockedUserIds: NOBODY,
        receipt: chatReceipt(thread.messages, me, participants, null, { audience: page?.memberCount }),
        senderOf: (message) => ({ name: clubSenderName(message), avatar: message.avatar ?? null, badges: message }),
        onPressSender: ({ username }) => memberOpener(username)?.(),
        canClosePoll: (message) => canModerate || isOwnPoll(message, me),
        emptyText: canPost ? "Nothing here yet — start it off." : "Nothing here yet — club admins post here.",
      }}
      composer={{
        gap: 10,
        placeholder: PLACEHOLDERS.find(({ needs }) => needs <= room)?.text,
        readOnly: canPost ? null : ADMINS_ONLY,
        mentionPeople: members.data,
      }}
      extras={{
        api,
        canPin: canModerate,
        polls: canPost,
        voice: canPost,
        mutes: true,
        nameOf: (userId) => (userId === me ? "You" : nameIn(participants, userId) || "Member"),
      }}
      sheets={{
        authorOf: clubSenderName,
        onDelete: actions.removeMessage,
        onDeleteOwn: actions.deleteOwn,
        fetchReactions: (message) => getClubChatReactions(groupId, message.id),
        onPickItem: canPost ? actions.sendItem : undefined,
      }}
      menu={{
        onOpen: actions.loadLevel,
        view: openClub && { label: "View club", onPress: openClub },
        notify: choice && { choice, global: actions.level, onNotify: actions.pickNotify },
      }}
      reportOf={(message) => clubMessageReport(message, clubId, groupId)}
    />
  );
}
