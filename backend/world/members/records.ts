import type { Home, Picture } from "../common";

type PrivacySwitch =
  | "showLevel"
  | "showConnections"
  | "showLocation"
  | "showMeetAttendance"
  | "showOnlineStatus"
  | "verifyMeetPresence"
  | "readReceipts"
  | "shareUsageAnalytics";

/** As clients sent them, so a value can be anything. A switch is off when it is `false`. */
export type PrivacySettings = { [name in PrivacySwitch]?: unknown };

/** As clients sent them. `services/notifications/preferences.ts` reads them. */
export type NotificationSettings = { [part in "email" | "push" | "meets" | "clubChat" | "staffAlerts"]?: unknown };

/** A link in a bio: `token` is the text that leads to the member or shop. */
export type BioMention = { token: string; kind: "user" | "shop"; id: string };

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
  /** Absent until onboarding is complete. */
  onboardedAt?: number;
  /** What they chose to be shown as. Without a choice, their garage decides. */
  showAs?: "driver" | "spotter";
  isBrand?: boolean;
  profileKind?: "organizer";
  xp: number;
  levelTitle?: string;
  supporter?: { cohort: string };
  foundingPlate?: { number: number; awardedOn: string };
  badgePicks?: string[] | null;
  reppin?: { clubId?: string; shopId?: string };
  signatureBadge?: { id: string; image: string; label: string };
  bioMentions?: BioMention[];
  /** False for a private profile, of which others see only name, picture and badges. */
  isPublic: boolean;
  privacy: PrivacySettings;
  blocked: string[];
  notificationPreferences?: NotificationSettings;
  /** The country given at sign-up, for members without a `home`. */
  country?: string;
  referredBy?: string;
  usernameChangedAt?: number;
  /** The level to show instead of a higher one that was reached. */
  levelLock?: number;
  /** The shop that the member has asked to represent. */
  asksToRep?: string;
  /** The other accounts of the same person. */
  linkedIds?: string[];
  seenAt?: number;
  /** When they were last seen again after a long absence. */
  returnedAt?: number;
  welcomeHeldUntil?: number;
  /** They don't want to be asked to add a car. */
  carDeclined?: boolean;
  /** The account was deleted. The record stays for the posts that stay. */
  left?: boolean;
  /** Of organizer pages only. */
  claimStatus?: "claimed" | "unclaimed";
  website?: string;
  linkedShopId?: string;
  preferences: Record<string, unknown>;
  /** Stored for the app and returned as sent; no service reads them. */
  clientFields?: { onboardingIntent?: unknown; meetFilters?: unknown };
};

export type Follow = { id: string; followerId: string; followedId: string; notifyMeets: boolean; createdAt: number };

export type MemberRecords = {
  members: Member[];
  follows: Follow[];
};
