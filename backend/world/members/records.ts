import type { Home, Picture } from "../common";

export type Member = {
  id: string;
  username: string;
  name: string;
  avatar?: Picture;
  avatarOriginal?: Picture;
  cover?: Picture;
  bio: string;
  home?: Home;
  joinedAt: number;
  /** Absent until the first steps in the app are done. */
  onboardedAt?: number;
  /** What they asked to be shown as; absent: their garage decides. */
  showAs?: "driver" | "spotter";
  isBrand?: boolean;
  profileKind?: "organizer";
  xp: number;
  levelTitle?: string;
  supporter?: { cohort: string };
  foundingPlate?: { number: number; awardedOn: string };
  badgePicks?: string[] | null;
  reppin?: { clubId?: string; shopId?: string };
  preferences: Record<string, unknown>;
  privacy: Record<string, unknown>;
  blocked: string[];
  /** Anything else that the member's clients keep with the profile. */
  kept: Record<string, unknown>;
};

export type Follow = { id: string; followerId: string; followedId: string; notifyMeets: boolean; createdAt: number };

export type MemberRecords = {
  members: Member[];
  follows: Follow[];
};
