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
  /** Photos that were added on the spot's page. Photos of posts that tag it are listed after them. */
  photos: SpotPhoto[];
  /** Photos of posts that were removed from the spot. */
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
  /** Used by "Near me" only. No response reveals where a car was seen. */
  position?: { lat: number; lng: number };
  /** Whoever knows the code can claim the car. */
  code: string;
  claimerId?: string;
  createdAt: number;
};

export type SpotRecords = { spots: Spot[]; spottings: Spotting[] };
