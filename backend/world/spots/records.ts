import type { Picture } from "../common";

export type SpotPhoto = { id: string; picture: Picture; memberId: string };

export type Spot = {
  id: string;
  creatorId: string;
  name: string;
  description: string;
  lat: number;
  lng: number;
  address?: string;
  city: string;
  region: string;
  country: string;
  tags: string[];
  bestTime: string[];
  space: string;
  access: string;
  notes: string;
  /** Those added on its page. The photos of the posts that tag it follow them. */
  photos: SpotPhoto[];
  /** Photos of posts that were taken off the spot. */
  removedPhotoIds?: string[];
  createdAt: number;
};

export type Spotting = {
  id: string;
  spotterId: string;
  car: { year: number; make: string; model: string };
  pictures: Picture[];
  meetId?: string;
  caption: string;
  ownerHandle?: string;
  /** For "Near me" only: no response tells where a car was seen. */
  position?: { lat: number; lng: number };
  /** Whoever holds it can claim the car. */
  code: string;
  claimerId?: string;
  createdAt: number;
};

export type SpotRecords = { spots: Spot[]; spottings: Spotting[] };
