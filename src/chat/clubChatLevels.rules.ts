import { oneOf, record } from "@/lib/read";

export const CLUB_CHAT_LEVELS = [
  { value: "all", label: "All messages", sub: "Every new message in your club chats" },
  {
    value: "mentions",
    label: "Only mentions & replies",
    sub: "Replies to you, @mentions of you and reactions to your messages",
  },
  { value: "off", label: "Off", sub: "Nothing from club chats" },
] as const;

/** The member's setting for all club chats. */
export type ClubChatLevel = (typeof CLUB_CHAT_LEVELS)[number]["value"];

export const GROUP_CHOICES = ["default", "all", "mentions", "off"] as const;

/** One group's own setting; "default" follows the level. */
export type GroupChoice = (typeof GROUP_CHOICES)[number];

export const clubChatLevelOf = (settings: unknown): ClubChatLevel =>
  oneOf(["mentions", "off"] as const, record(record(settings).clubChat).level) ?? "all";

export const clubChatLevel = (level: ClubChatLevel) =>
  CLUB_CHAT_LEVELS.find(({ value }) => value === level) ?? CLUB_CHAT_LEVELS[0];

export const groupChoiceLabel = (choice: GroupChoice, global: ClubChatLevel) =>
  choice === "default" ? `Default (${clubChatLevel(global).label})` : clubChatLevel(choice).label;

const BADGES = { default: null, all: null, mentions: "Mentions only", off: "Muted" };

export const groupChoiceBadge = (choice: GroupChoice) => BADGES[choice];

export const groupChoiceToast = (choice: GroupChoice, global: ClubChatLevel) =>
  choice === "off" ? "Off — no notifications from this group" : `This group: ${groupChoiceLabel(choice, global)}`;
