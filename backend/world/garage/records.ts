import type { Picture } from "../common";

export type Car = {
  id: string;
  ownerId: string;
  year: number;
  make: string;
  model: string;
  trim?: string;
  color: string;
  mileage?: number;
  mileagePrivate?: boolean;
  description: string;
  transmission?: string;
  drivetrain?: string;
  engine?: { horsepower?: number; torque?: number; displacement?: string; fuelType?: string };
  roles: string[];
  features: string[];
  mods: { category: string; name: string; brand?: string; price?: number }[];
  /** The first is the cover. */
  pictures: Picture[];
  hidden?: boolean;
  /** In whole dollars, while it is for sale. */
  askingPrice?: number;
  /** Anything else that the owner's clients keep with the car. */
  kept?: Record<string, unknown>;
  createdAt: number;
};

export type GarageRecords = {
  cars: Car[];
};
