import type { Picture, Place } from "../common";

export type Club = {
  id: string;
  slug: string;
  name: string;
  summary: string;
  words: string;
  emblem: Picture;
  cover: Picture;
  place: Place;
  established: number;
  official?: boolean;
  joinMode: "open" | "approval";
  reach: "local" | "global";
  radiusKm?: number;
  features: string[];
  rules: string[];
  /** In cents. */
  monthlyFee?: number;
  members: {
    memberId: string;
    role: "owner" | "admin" | "moderator" | "member" /** The car that they joined with. */;
    carId?: string;
    createdAt: number;
  }[];
  followers: string[];
  createdAt: number;
};

export type ClubPost = {
  id: string;
  clubId: string;
  authorId: string;
  words: string;
  pictures: Picture[];
  createdAt: number;
};

export type ClubRecords = {
  clubs: Club[];
  clubPosts: ClubPost[];
};
