import type { World } from "../backend/world/world";

export const GUEST = "";

type Query = Record<string, string | undefined>;

export type Visit = {
  /** The demo members who use the screen, each in a test of their own. Marit by default. */
  as?: string[];
  /** The value of the route's `[parameter]`. */
  id?: (world: World) => string | undefined;
  query?: (world: World) => Query;
  /** Distinguishes several visits by the same member in the names of their tests. */
  name?: string;
};

/** By route. A screen that Marit can use without parameters needs no entry. */
export type Visits = Record<string, Visit | Visit[]>;
