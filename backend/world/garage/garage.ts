/*
 * Expands one hand-written garage entry into the records that the app stores: a car, at most one
 * build and the journal's entries. The three converters can run in any order, because each derives
 * the ids it needs from the same `key` and `owner` instead of taking them from another's result.
 * All ages are days before the `now` that the caller passes in, so one `now` keeps the records
 * consistent with each other. `entriesOf` never looks at `build`, so a journal belongs only on a
 * car that has one; otherwise its entries point to a build that does not exist.
 */
import { idOf } from "../ids";
import { memberId } from "../people";
import type { Build, Car, Entry } from "../world";

type Line = {
  /** Days ago. */
  ago: number;
  words: string;
  title: string;
  pictures?: string[];
  fitted?: Entry["fitted"];
  /**
   * Replaces the `updateType` that would follow from the entry's kind. Only "MILESTONE" also
   * changes the kind itself.
   */
  type?: string;
  visibility?: Entry["visibility"];
};

/** A car, and its journal if its owner keeps one. `ago`: days since it came into the garage. */
export type Garaged = Partial<Omit<Car, "id" | "ownerId" | "createdAt">> &
  Pick<Car, "year" | "make" | "model" | "color" | "description"> & {
    /** The demo's name for the car, from which its ids are made. */
    key: string;
    owner: string;
    ago: number;
    build?: { title: string; plan: string; status: Build["status"]; spent?: number };
    journal?: Line[];
  };

/**
 * The prefix keeps a car's id apart from that of its build, since both hash the same key. Two cars
 * must not share a key, or they would share both ids.
 */
export const carId = (key: string) => idOf(`car ${key}`);
export const buildId = (key: string) => idOf(`build ${key}`);

const DAY = 24 * 3_600_000;

/**
 * The order of the spreads matters. The empty lists come first so that the car's own lists replace
 * them, and the derived fields come last so that nothing written can override them. `build`,
 * `journal`, `key`, `owner` and `ago` are taken out by name to keep them off the record. Without a
 * build, the last spread adds nothing and `sharedBuildId` stays as the car had it, usually absent.
 */
export const carOf = ({ build, journal, key, owner, ago, ...car }: Garaged, now: number): Car => ({
  roles: [],
  features: [],
  mods: [],
  pictures: [],
  ...car,
  id: carId(key),
  ownerId: memberId(owner),
  createdAt: now - ago * DAY,
  ...(build && { sharedBuildId: buildId(key) }),
});

export function buildsOf({ build, key, owner, ago }: Garaged, now: number): Build[] {
  if (!build) return [];
  // The demo's short names become the record's: `plan` is stored as the description and `spent` as
  // `totalInvested`, which stays undefined when no sum was written.
  const { title, plan: description, status, spent: totalInvested } = build;
  // Views grow with age: a car that came 10 days ago gets 40 + 37 = 77. The build starts a tenth
  // of a day, or 2.4 hours, after its car, so an `ago` under 0.1 would date it in the future.
  return [
    {
      id: buildId(key),
      carId: carId(key),
      ownerId: memberId(owner),
      title,
      description,
      status,
      totalInvested,
      followers: [],
      views: Math.round(40 + ago * 3.7),
      createdAt: now - (ago - 0.1) * DAY,
    },
  ];
}

export const entriesOf = ({ key, owner, journal = [] }: Garaged, now: number): Entry[] =>
  journal.map(({ ago, words, title, pictures = [], fitted, type, visibility = "PUBLIC" }, n) => {
    // The first match wins: fitted parts or a milestone make a "build" entry even when it has
    // pictures, and pictures count only after that.
    const kind = fitted || type === "MILESTONE" ? "build" : pictures.length > 0 ? "photos" : "general";
    // Gives the default for each kind, which a written `type` overrides below. A milestone is thus
    // of kind "build" but keeps "MILESTONE" as its update type, while fitted parts without a type
    // become a "MODIFICATION".
    const updateType = { build: "MODIFICATION", photos: "PHOTOS", general: "GENERAL" }[kind];
    // Ids are numbered from the end of the journal: of three lines, the first gets 3 and the last
    // gets 1. A new line at the top therefore leaves the other ids alone, while one added at the
    // bottom shifts them all.
    return {
      id: idOf(`entry ${key} ${journal.length - n}`),
      buildId: buildId(key),
      authorId: memberId(owner),
      kind,
      updateType: type ?? updateType,
      title,
      words,
      pictures: pictures.map((picture) => ({ picture })),
      fitted,
      visibility,
      createdAt: now - ago * DAY,
    };
  });
