import type { Picture, Place } from "../common";

export type Meet = {
  id: string;
  hostId: string;
  clubId?: string;
  title: string;
  /** One line for cards, and the rest. */
  summary: string;
  words: string;
  type: "car_show" | "cruise" | "track_day" | "social" | "workshop" | "other";
  /** In the place's own time, as all times of day here. A weekly meet's next date. */
  date: string;
  startTime: string;
  endTime: string;
  weeklyDays?: string[];
  venue: string;
  address: string;
  place: Place;
  pictures: Picture[];
  tags: string[];
  carTypes: string[];
  amenities: string[];
  capacity?: number;
  /** In cents of the place's money. */
  price?: number;
  isPrivate?: boolean;
  status?: "cancelled" | "paused";
  going: { memberId: string; carId?: string; createdAt: number }[];
  createdAt: number;
};

export type MeetRecords = {
  meets: Meet[];
};
