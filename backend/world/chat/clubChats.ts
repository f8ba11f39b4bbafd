import { clubChatId } from "../ids";
import type { Club, CoreWorld } from "../world";
import type { ClubChat } from "./records";
import { DAY, HOUR, MINUTE, meetLink, photo, poll, type Talk, threadOf, voiceNote } from "./talk";

export const emptyGroup = (club: Club, name: string): ClubChat => ({
  id: clubChatId(club.slug, name),
  clubId: club.id,
  name,
  icon: "Hash",
  adminOnly: false,
  levels: {},
  messages: [],
  readUpTo: [],
  createdAt: club.createdAt,
});

/** The groups that every club starts with. */
export const firstGroups = (club: Club): ClubChat[] => [
  { ...emptyGroup(club, "Announcements"), icon: "Megaphone", pinned: true, adminOnly: true },
  emptyGroup(club, "General"),
];

type GroupTalk = Talk & { icon?: string; unread?: Record<string, number> };

/** By club and group. */
const TALKS: Record<string, Record<string, GroupTalk>> = {
  "night-shift": {
    Announcements: {
      begunAgo: 2 * DAY,
      lines: [
        [
          "samira",
          "The lot closes at midnight from now on. Leave quietly, we want to keep it.",
          { reacted: { kwame: "👍", omar: "👍", mei: "🫡" } },
        ],
      ],
    },
    General: {
      begunAgo: 95 * MINUTE,
      every: 6 * MINUTE,
      unread: { marit: 3, chidi: 5 },
      lines: [
        ["samira", "Gate code for Friday is on the notice board, not in here.", { mark: "pinned" }],
        ["bilal", meetLink("Friday Late Lot")],
        ["gideon", "Cheap wheels, message me", { mark: "removed" }],
        photo("mei", "meet-rooftop.jpg", { reacted: { samira: "🔥", andre: "🔥", marit: "❤️" } }),
        ["andre", "That light! Which level is this?", { answers: 1 }],
        ["mei", "Top deck, ten minutes after sunset."],
        ["marit", "I'm bringing the wagon and a thermos."],
        poll("kwame", "Food afterwards?", {
          Noodles: ["kwame", "mei", "omar"],
          Tacos: ["andre", "priya"],
          "Straight home": ["raj"],
        }),
        ["priya", "@marit can I borrow your torque wrench on Friday?"],
        ["priya", "The small one."],
      ],
    },
    Wrenching: {
      icon: "Wrench",
      begunAgo: 7 * HOUR,
      lines: [
        voiceNote("omar"),
        ["omar", "Is that tick the lifters or am I imagining things?"],
        ["marit", "Exhaust leak at the flange. Mine did the same.", { answers: 2, reacted: { omar: "🙏" } }],
      ],
    },
  },
  "old-iron": {
    Announcements: { begunAgo: 6 * DAY, lines: [["viktor", "Parts swap is on. Tables from eight, soup from noon."]] },
    General: {
      begunAgo: 20 * HOUR,
      lines: [
        ["walter", "Does anyone still have a dwell meter?"],
        ["rafael", "Three. One of them even works.", { reacted: { walter: "😂", hana: "😂" } }],
        photo("hana", "biscuit-lamp.jpg"),
        ["hana", "Rechromed at last."],
      ],
    },
  },
  switchback: {
    General: {
      begunAgo: 2 * DAY,
      lines: [
        ["jonas", "The pass is open again, fresh tarmac all the way up."],
        ["noor", "Gravel on the second hairpin, take it easy there.", { answers: 1 }],
      ],
    },
  },
};

export const clubChats = ({ clubs, now }: CoreWorld) =>
  clubs.flatMap((club) => {
    const talks = TALKS[club.slug];
    if (!talks) return [];
    const first = firstGroups(club);
    const own = Object.keys(talks).filter((name) => !first.some((group) => group.name === name));
    const readers = club.members.map(({ memberId }) => memberId);
    return [...first, ...own.map((name) => emptyGroup(club, name))].map((group): ClubChat => {
      const talk = talks[group.name];
      return talk
        ? { ...group, icon: talk.icon ?? group.icon, ...threadOf(group.id, talk, now, readers, talk.unread) }
        : group;
    });
  });
