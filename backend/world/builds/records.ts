import type { Picture } from "../common";

/** Fields that clients store with a record and get back unchanged. */
type ClientFields = Record<string, unknown>;

/** A row of a parts list; `catalogPartId` links it to the catalog. */
export type FittedPart = ClientFields & { name: string; catalogPartId?: string };

/** A build's own details of its car. Missing ones are read from the garage car. */
export type BuildSheet = {
  trim?: string;
  color?: string;
  mileage?: number;
  mileagePrivate?: boolean;
  drivetrain?: string;
  transmission?: string;
  engineSpecs?: ClientFields;
  tags?: string[];
  modifications?: FittedPart[];
  /** The first is the cover. */
  pictures?: Picture[];
};

/** A car shown to everyone, with a journal. */
export type Build = {
  id: string;
  carId: string;
  ownerId: string;
  title: string;
  description: string;
  status: "PLANNING" | "IN_PROGRESS" | "COMPLETED" | "ON_HOLD";
  totalInvested?: number;
  sheet?: BuildSheet;
  followers: string[];
  views: number;
  createdAt: number;
};

/** A post in the journal of a build: photos, news or an update. */
export type Entry = {
  id: string;
  buildId: string;
  authorId: string;
  kind: "build" | "general" | "photos";
  updateType: string;
  title: string;
  words: string;
  pictures: { picture: Picture; caption?: string; clientFields?: ClientFields }[];
  fitted?: ClientFields & {
    parts: string[];
    items?: ClientFields[];
    category?: string;
    cost?: number;
    vendor?: string;
    mileage?: number;
    result?: string;
  };
  /** The day that its author gives it, "YYYY-MM-DD". */
  displayDate?: string;
  /** Its place in the order that the owner chose for build updates. The highest is on top. */
  sortOrder?: number;
  /** Where its photos were taken. */
  spotId?: string;
  visibility: "PUBLIC" | "FRIENDS" | "PRIVATE";
  createdAt: number;
};

/** A manufacturer's request to run the pages of its brand's parts. */
export type PartClaim = {
  id: string;
  memberId: string;
  brand: string;
  code: string;
  contact: string;
  message: string;
  createdAt: number;
};

export type BuildRecords = {
  partClaims: PartClaim[];
  builds: Build[];
  entries: Entry[];
};
