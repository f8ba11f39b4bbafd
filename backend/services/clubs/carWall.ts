import { Hono } from "hono";
import { pageOf } from "../../answers";
import { pictureUrl } from "../../pictures";
import { membersOnly } from "../../tokens";
import type { Car, ClubMember, World } from "../../world/world";
import { canSeeInGarage } from "../rights";
import { personOf } from "../users/people";
import { isActiveMember, withClub } from "./rights";
import { answer } from "./show";

/** The car that a member picked for the club, else the newest in their public garage. */
function wallCarOf(world: World, { memberId, carId }: ClubMember) {
  const shown = world.cars.filter((car) => car.ownerId === memberId && !car.hidden && car.currentlyOwned !== false);
  const picked = shown.find(({ id }) => id === carId);
  const newest = shown.filter((car) => canSeeInGarage(world, car)).sort((a, b) => b.createdAt - a.createdAt)[0];
  const car = picked ?? newest;
  return car ? { car, source: picked ? "club" : "garage" } : [];
}

function showCar({ id, ownerId, year, make, model, trim, pictures }: Car, url: string) {
  return {
    id,
    ownerId,
    year,
    make,
    model,
    trim,
    title: `${year} ${make} ${model}`,
    image: pictureUrl(pictures[0], url),
  };
}

/** The car wall, with one car for each member. */
export const carWall = (world: World) =>
  new Hono().get("/clubs/:id/cars", membersOnly(world), withClub(world, isActiveMember), (c) => {
    const wall = c.var.club.members.flatMap((member) => wallCarOf(world, member));
    const { page, next } = pageOf(c, wall, { usual: 24 });
    const cars = page.map(({ car, source }) => ({
      userId: car.ownerId,
      member: personOf(world, car.ownerId, c.req.url),
      car: showCar(car, c.req.url),
      source,
    }));
    return answer(c, { cars, nextToken: next });
  });
