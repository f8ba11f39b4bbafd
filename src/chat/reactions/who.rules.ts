// The tabs and rows of the sheet that shows who reacted.
import type { ReactionGroup } from "../readers.rules";

type Reactor = ReactionGroup["people"][number];
export type WhoRow = Reactor & { emoji: string };

export const whoTabs = (groups: readonly ReactionGroup[]) => [
  { key: "all", label: "All", count: groups.reduce((sum, { count }) => sum + count, 0) },
  ...groups.map(({ emoji, count }) => ({ key: emoji, label: emoji, count })),
];

export const whoRows = (groups: readonly ReactionGroup[], tab: string): WhoRow[] =>
  groups.flatMap(({ emoji, people }) =>
    tab === "all" || tab === emoji ? people.map((one) => ({ ...one, emoji })) : [],
  );

export function whoName(person: Reactor, me: string | null | undefined, goneName = "Someone") {
  if (me && person.userId === me) return "You";
  return person.accountGone ? goneName : person.displayName || person.username || "Someone";
}

export const opensProfile = ({ username, isShop, accountGone }: Reactor) => !!username && !isShop && !accountGone;
