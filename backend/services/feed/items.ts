import { pictureUrl } from "../../pictures";
import type { Picture, World } from "../../world/world";
import { countsOf } from "../content";
import { canSeeCar, followedBy } from "../rights";

/** One entry of a feed. `byId`: the member or shop that it comes from. */
export type Item = { id: string; contentType: string; createdAt: number; byId: string } & Record<string, unknown>;

/** The viewer, and look-ups that all kinds of items share. */
export function makeView(world: World, viewerId: string | undefined, url: string) {
  const cars = new Map([...world.cars, ...world.removedCars].map((car) => [car.id, car]));
  return {
    world,
    viewerId,
    url,
    counts: countsOf(world, viewerId),
    followed: followedBy(world, viewerId),
    images: (pictures: Picture[]) => pictures.map((picture) => ({ url: pictureUrl(picture, url) })),
    openCar(id: string) {
      const car = cars.get(id);
      return canSeeCar(car, viewerId) ? car : undefined;
    },
  };
}

export type View = ReturnType<typeof makeView>;
