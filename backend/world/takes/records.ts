import type { Picture } from "../common";

/** A member's opinion and score of a car's model year. */
export type Take = {
  id: string;
  authorId: string;
  make: string;
  model: string;
  year: number;
  score: number;
  ownership: "owner" | "opinion";
  /** Whether the author's garage had this model year when the take was last saved. */
  verified: boolean;
  text: string;
  topics: string[];
  issue?: { summary: string; atKm?: number; atMiles?: number };
  named: boolean;
  photos: { picture: Picture; capturedAt?: number }[];
  helpfulTo: string[];
  createdAt: number;
  editedAt?: number;
};

export type TakeRecords = { takes: Take[] };
