import type { Spot, SpotPhoto, World } from "../../world/world";
import { canSeeCar } from "../rights";

/** A spot as posts show it; undefined when it doesn't exist. */
export function spotRefOf(world: World, spotId: unknown) {
  const spot = world.spots.find(({ id }) => id === spotId);
  return spot && { id: spot.id, name: spot.name, city: spot.city, state: spot.region };
}

type Photo = SpotPhoto & { caption?: string; buildId?: string; vehicleLabel?: string };

/**
 * A spot's own photos, then photos of public posts that tag it. The latter disappear when their post or car is hidden.
 */
export function photosOf(world: World, spot: Spot): Photo[] {
  const posted = world.entries
    .filter(({ spotId, visibility }) => spotId === spot.id && visibility === "PUBLIC")
    .flatMap(({ id, buildId, authorId, pictures }) => {
      const carId = world.builds.find((build) => build.id === buildId)?.carId;
      const car = world.cars.find((one) => one.id === carId);
      if (!canSeeCar(car)) return [];
      const shown = { memberId: authorId, buildId, vehicleLabel: `${car.year} ${car.make} ${car.model}` };
      return pictures.map((photo) => ({ ...photo, ...shown, id: `${id}-${photo.picture.split("/").at(-1)}` }));
    });
  return [...spot.photos, ...posted.filter(({ id }) => !spot.removedPhotoIds?.includes(id))];
}
