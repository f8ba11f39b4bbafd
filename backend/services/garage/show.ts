import { fold } from "@/lib/text";
import { iso } from "../../answers";
import { pictureUrl } from "../../pictures";
import { modelIdOf } from "../../world/garage/catalog";
import type { Car } from "../../world/world";

/** A car as clients read it. Only its owner gets the VIN and a private mileage. */
export function showCar(car: Car, viewerId: string | undefined, url: string) {
  const isOwner = viewerId === car.ownerId;
  return {
    makeId: fold(car.make),
    modelId: modelIdOf(car.make, car.model),
    ...car.clientFields,
    id: car.id,
    userId: car.ownerId,
    year: car.year,
    make: car.make,
    makeName: car.make,
    model: car.model,
    modelName: car.model,
    trim: car.trim,
    color: car.color,
    description: car.description,
    transmission: car.transmission,
    drivetrain: car.drivetrain,
    mileage: isOwner || !car.mileagePrivate ? car.mileage : undefined,
    mileagePrivate: car.mileagePrivate === true,
    vehicleRole: car.roles,
    tags: car.features,
    modifications: car.mods,
    engineSpecs: car.engine,
    specifications: { engine: car.engine },
    images: car.pictures.map((picture, order) => ({ url: pictureUrl(picture, url), isPrimary: order === 0, order })),
    primaryImageUrl: pictureUrl(car.pictures[0], url),
    hidden: car.hidden === true,
    currentlyOwned: car.currentlyOwned ?? true,
    sharedBuildId: car.sharedBuildId,
    isForSale: car.askingPrice !== undefined,
    ...(car.askingPrice !== undefined && { price: car.askingPrice, priceMode: car.askingPrice ? "fixed" : "contact" }),
    createdAt: iso(car.createdAt),
    vin: isOwner ? car.vin : undefined,
  };
}
