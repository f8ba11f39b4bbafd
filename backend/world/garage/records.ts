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
  /** In whole dollars, while it is for sale; 0 for a price on request. */
  askingPrice?: number;
  /** The terms of the listing, with `shopId` if a shop sells it. */
  sale?: {
    shopId?: string;
    listingDescription?: string;
    acceptsOffers?: boolean;
    tradeConsidered?: boolean;
    deliveryOption?: "pickup_only" | "will_deliver" | "both";
    deliveryRadius?: number;
  };
  /** Only its owner sees it. */
  vin?: string;
  /** The build that shows this car. */
  sharedBuildId?: string;
  /** False once the owner has parted with it. The car stays in the garage as a former one. */
  currentlyOwned?: boolean;
  /** Stored for the app and returned as sent; no service reads them. */
  clientFields?: { makeId?: unknown; modelId?: unknown };
  createdAt: number;
};

export type CarRule = { make: string; model?: string; yearFrom?: number; yearTo?: number };

/** The cars that a club, meet, ticket or lobby admits. */
export type CarRestriction = { rules: CarRule[]; carsOnly?: true };

/** A member's wish for a car that the catalog lacks. */
export type CarRequest = {
  id: string;
  memberId: string;
  vehicleType: string;
  make: string;
  model: string;
  year?: number;
  trim?: string;
  note?: string;
  source?: string;
  status: "open" | "added" | "declined";
  resolutionNote?: string;
  createdAt: number;
  resolvedAt?: number;
};

export type GarageRecords = {
  cars: Car[];
  /** Cars that were removed from their garage. Their builds and journals stay. */
  removedCars: Car[];
  carRequests: CarRequest[];
};
