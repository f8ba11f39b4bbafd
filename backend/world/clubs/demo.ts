import { clubPosts, clubs } from "./clubs";
import type { ClubRecords } from "./records";

export const clubsDemo = (now: number): ClubRecords => ({
  clubs: clubs(now),
  clubPosts: clubPosts(now),
});
