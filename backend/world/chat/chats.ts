import { idOf } from "../ids";
import { memberId } from "../people";
import type { Chat } from "../world";

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

type Line = [from: string, words: string];

/** The first line came `begunAgo`, each next one a few minutes later. */
const TALKS: { with: string[]; subject?: string; begunAgo: number; unreadBy?: string; lines: Line[] }[] = [
  {
    with: ["marit", "chidi"],
    begunAgo: 35 * MINUTE,
    unreadBy: "marit",
    lines: [
      ["chidi", "Are you bringing the long one on Saturday?"],
      ["marit", "If it starts. It has opinions below ten degrees."],
      ["chidi", "So do I. I'll save you a spot by the wall, no door dings there."],
      ["chidi", "Also: I owe you a coffee and a 10 mm socket."],
    ],
  },
  {
    with: ["marit", "rafael"],
    begunAgo: 26 * HOUR,
    lines: [
      ["marit", "Hi Rafael! Is the left carburettor back from the bench?"],
      ["rafael", "Back, clean and prettier than it ever was new. Wednesday after four?"],
      ["marit", "Wednesday it is. I'll bring pastries, you bring patience."],
    ],
  },
  {
    with: ["marit", "samira", "jonas"],
    subject: "Sunday roof rack convoy",
    begunAgo: 3 * DAY,
    lines: [
      ["samira", "Route is up. 140 km, two good bends, one excellent bakery."],
      ["jonas", "I need to know more about the bakery."],
      ["marit", "Cardamom buns. End of discussion."],
    ],
  },
  {
    with: ["samira", "rafael"],
    begunAgo: 5 * DAY,
    lines: [
      ["samira", "Can Brass Nut do a tyre pressure corner at the next Night Shift?"],
      ["rafael", "With pleasure. I'll bring the good gauge, not the one from the glovebox."],
    ],
  },
];

export const chats = (now: number): Chat[] =>
  TALKS.map(({ with: names, subject, begunAgo, unreadBy, lines }) => {
    const id = idOf(`chat ${names.join(" ")}`);
    const messages = lines.map(([from, words], n) => ({
      id: idOf(`${id} ${n}`),
      authorId: memberId(from),
      type: "text",
      words,
      reactions: {},
      createdAt: now - begunAgo + n * 4 * MINUTE,
    }));
    const readers = names.filter((name) => name !== unreadBy);
    return {
      id,
      members: names.map(memberId),
      subject,
      mutedBy: [],
      readUpTo: readers.map((name) => ({ memberId: memberId(name), readAt: messages.at(-1)?.createdAt ?? 0 })),
      messages,
      createdAt: now - begunAgo,
    };
  });
