import { Hono } from "hono";
import { refuse } from "../answers";
import { pictureUrl } from "../pictures";
import { maybeMember, membersOnly } from "../tokens";
import type { Build, Car, World } from "../world/world";
import { personOf } from "./users/people";

/** The stories of cars. A hidden car's is there for its owner alone. */
export function builds(world: World) {
  const isOpen = (car: Car | undefined, viewerId: string | undefined): car is Car =>
    car !== undefined && (!car.hidden || car.ownerId === viewerId);

  function show(build: Build, car: Car, url: string) {
    const { id, title, description, status, totalInvested, ownerId, followers, views, createdAt } = build;
    const { year, make, model, trim, color } = car;
    const entries = world.entries.filter(({ buildId }) => buildId === id);
    const fitted = entries.flatMap(({ fitted, visibility }) => {
      if (!fitted || visibility !== "PUBLIC") return [];
      return fitted.parts.map((name) => ({ name, category: fitted.category }));
    });
    return {
      ...{ id, title, description, status, totalInvested, year, make, model, trim, color, views },
      userId: ownerId,
      user: personOf(world, ownerId, url),
      garageVehicleId: car.id,
      images: car.pictures.map((picture, order) => ({ url: pictureUrl(picture, url), isPrimary: order === 0, order })),
      modifications: [...car.mods, ...fitted],
      tags: car.features,
      followCount: followers.length,
      updateCount: entries.length,
      visibility: "PUBLIC",
      createdAt: new Date(createdAt).toISOString(),
    };
  }

  return new Hono()
    .get("/", maybeMember(world), (c) => {
      const { userId, limit, nextToken } = c.req.query();
      const start = Math.max(0, Number(nextToken) || 0);
      const end = start + Math.min(Math.max(1, Number(limit) || 20), 100);
      const found = world.builds
        .filter(({ ownerId }) => !userId || ownerId === userId)
        .sort((one, other) => other.createdAt - one.createdAt)
        .flatMap((build) => {
          const car = world.cars.find(({ id }) => id === build.carId);
          return isOpen(car, c.var.memberId) ? [{ build, car }] : [];
        });
      const items = found.slice(start, end).map(({ build, car }) => show(build, car, c.req.url));
      return c.json({ success: true, data: { items, nextToken: end < found.length ? String(end) : null } });
    })
    .get("/:id", maybeMember(world), (c) => {
      const build = world.builds.find(({ id }) => id === c.req.param("id"));
      const car = world.cars.find(({ id }) => id === build?.carId);
      if (!build || !isOpen(car, c.var.memberId)) return refuse(c, 404, "NOT_FOUND", "This build is gone.");
      return c.json({ success: true, data: { build: show(build, car, c.req.url) } });
    })
    .delete("/:id", membersOnly(world), (c) => {
      const build = world.builds.find(({ id }) => id === c.req.param("id"));
      if (!build) return refuse(c, 404, "NOT_FOUND", "This build is gone.");
      if (build.ownerId !== c.var.memberId) return refuse(c, 403, "NOT_ALLOWED", "That isn't your build.");
      world.builds = world.builds.filter((one) => one !== build);
      return c.json({ success: true });
    });
}
