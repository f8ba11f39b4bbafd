import type { Picture } from "../common";

/** A car shown to everyone, with a journal. */
export type Build = {
  id: string;
  carId: string;
  ownerId: string;
  title: string;
  description: string;
  status: "PLANNING" | "IN_PROGRESS" | "COMPLETED" | "ON_HOLD";
  totalInvested?: number;
  followers: string[];
  views: number;
  createdAt: number;
};

/** What members post: photos, news and updates, each in the journal of a build. */
export type Entry = {
  id: string;
  buildId: string;
  authorId: string;
  kind: "build" | "general" | "photos";
  updateType: string;
  title: string;
  words: string;
  pictures: { picture: Picture; caption?: string }[];
  fitted?: { parts: string[]; category: string; cost?: number; vendor?: string; mileage?: number; result?: string };
  /** Where its photos were taken. */
  spotId?: string;
  visibility: "PUBLIC" | "FRIENDS" | "PRIVATE";
  createdAt: number;
};

export type BuildRecords = {
  builds: Build[];
  entries: Entry[];
};
