import { chatId, shopId } from "../ids";
import { memberId } from "../people";
import type { Chat } from "./records";
import { DAY, HOUR, type Line, MINUTE, photo, poll, sharedMeet, sticker, type Talk, threadOf, voiceNote } from "./talk";

type Conversation = Talk & { with: string[]; subject?: string; shop?: string; unread?: Record<string, number> };

const JOBS = [
  "tailgate",
  "roof rails",
  "heater box",
  "rear springs",
  "fuel sender",
  "door cards",
  "wiper motor",
  "sills",
];
const STEPS: [asked: string, answered: string][] = [
  ["How far did you get with the #?", "Off the car and on the bench. Two bolts fought back."],
  ["Any rust under the #?", "Only the polite kind. Wire brush and primer."],
  ["Did the parts for the # arrive?", "Half of them. The other half is touring the country."],
  ["Shall I bring anything for the #?", "Your long extension and something to eat."],
  ["I found a diagram of the # in the old manual.", "Send it over, I have been guessing so far."],
  ["Second coat on the # today?", "If the garage gets above ten degrees."],
  ["Everything back on for the #?", "Yes, and only one washer left over."],
  ["So we can tick off the #.", "Ticked. On to the next one."],
];

/** Fills several pages, to try paging, search and jumps. */
const restoration = JOBS.flatMap((job) =>
  STEPS.flatMap(([asked, answered]): Line[] => [
    ["marit", asked.replace("#", job)],
    ["oskar", answered],
  ]),
);

const CONVERSATIONS: Conversation[] = [
  {
    with: ["marit", "chidi"],
    begunAgo: 35 * MINUTE,
    unread: { marit: 2 },
    lines: [
      ["chidi", "Are you bringing the long one on Saturday?"],
      ["marit", "If it starts. It has opinions below ten degrees.", { reacted: { chidi: "😂" } }],
      ["chidi", "So do I. I'll save you a spot by the wall, no door dings there."],
      ["chidi", "Also: I owe you a coffee and a 10 mm socket."],
    ],
  },
  {
    with: ["marit", "rafael"],
    begunAgo: 26 * HOUR,
    lines: [
      ["marit", "Hi Rafael! Is the left carburettor back from the bench?"],
      photo("rafael", "detail-engine.jpg", { reacted: { marit: "❤️" } }),
      voiceNote("rafael"),
      ["rafael", "Back, clean and prettier than it ever was new. Wednesday after four?"],
      ["marit", "Tuesday it is", { mark: "deleted" }],
      ["marit", "Wednesday it is. I'll bring pastries, you bring patience.", { answers: 2, mark: "edited" }],
    ],
  },
  {
    with: ["marit", "samira", "jonas"],
    subject: "Sunday roof rack convoy",
    begunAgo: 3 * DAY,
    lines: [
      ["jonas", "Worth a detour? https://backroads.example/forks-of-the-credit"],
      ["samira", "Route is up. 140 km, two good bends, one excellent bakery.", { mark: "pinned" }],
      sharedMeet("samira", "Coffee and Chokes"),
      ["samira", "We could start from here.", { mark: "note" }],
      poll("jonas", "When do we leave?", { "7:30, empty roads": ["jonas", "samira"], "9:00, like people": [] }),
      sticker("samira", "club-night-shift.png"),
      ["jonas", "I need to know more about the bakery.", { answers: 5 }],
      ["marit", "Cardamom buns. End of discussion.", { reacted: { samira: "🔥", jonas: "🔥" } }],
    ],
  },
  {
    with: ["marit", "omar"],
    shop: "pull-lab",
    begunAgo: 4 * DAY,
    lines: [
      ["marit", "Do you take carburetted cars on the dyno?"],
      ["omar", "Gladly. Bring a box of jets and plan for two hours.", { reacted: { marit: "👍" } }],
    ],
  },
  { with: ["marit", "oskar"], begunAgo: 22 * DAY, every: 3 * HOUR, lines: restoration },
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
  CONVERSATIONS.map(({ with: names, subject, shop, unread, ...talk }) => {
    const members = names.map(memberId);
    const thread = threadOf(chatId(names.join(" ")), talk, now, members, unread);
    return { ...thread, members, subject, shopId: shop && shopId(shop), mutedBy: [] };
  });
