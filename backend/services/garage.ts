import { randomUUID } from "node:crypto";
import { Hono } from "hono";
import { list, number, type Raw, record, text, urlOf } from "@/lib/read";
import { iso, limitOf, readJson, refuse } from "../answers";
import { pictureUrl } from "../pictures";
import { maybeMember, membersOnly } from "../tokens";
import { catalogOf } from "../world/garage/catalog";
import type { Car, World } from "../world/world";
import { canSeeInGarage } from "./rights";

const PICTURES_MAX = 8;
const TEXTS = ["trim", "color", "description", "transmission", "drivetrain"] as const;

const texts = (value: unknown) => (Array.isArray(value) ? value.filter((one) => typeof one === "string") : []);

/** Only the owner learns the number and, if they want it so, how far the car has gone. */
function show(car: Car, viewerId: string | undefined, url: string) {
  const { mileage, vin, ...kept } = { mileage: car.mileage, vin: undefined, ...car.kept };
  const isOwner = viewerId === car.ownerId;
  return {
    currentlyOwned: true,
    ...kept,
    id: car.id,
    userId: car.ownerId,
    year: car.year,
    make: car.make,
    makeName: car.make,
    model: car.model,
    modelName: car.model,
    ...Object.fromEntries(TEXTS.map((key) => [key, car[key]])),
    ...((isOwner || !car.mileagePrivate) && { mileage }),
    mileagePrivate: car.mileagePrivate === true,
    vehicleRole: car.roles,
    tags: car.features,
    modifications: car.mods,
    engineSpecs: car.engine,
    images: car.pictures.map((picture, order) => ({ url: pictureUrl(picture, url), isPrimary: order === 0, order })),
    hidden: car.hidden === true,
    isForSale: car.askingPrice !== undefined,
    price: car.askingPrice,
    createdAt: iso(car.createdAt),
    ...(isOwner && { vin }),
  };
}

const KEPT = ["makeId", "modelId", "vin", "sharedBuildId", "currentlyOwned"];

/** Takes over the fields that the request has, whichever they are. */
function change(car: Car, body: Raw) {
  car.make = text(body.makeName) || text(body.make) || car.make;
  car.model = text(body.modelName) || text(body.model) || car.model;
  if (Number(body.year)) car.year = Number(body.year);
  for (const key of TEXTS) if (typeof body[key] === "string") car[key] = body[key];
  if ("mileage" in body) car.mileage = Number.isFinite(body.mileage) ? number(body.mileage) : undefined;
  if ("mileagePrivate" in body) car.mileagePrivate = body.mileagePrivate === true;
  if ("vehicleRole" in body) car.roles = texts(body.vehicleRole);
  if ("tags" in body) car.features = texts(body.tags);
  if ("specifications" in body) car.engine = record(record(body.specifications).engine);
  if ("hidden" in body) car.hidden = body.hidden === true;
  if ("modifications" in body) {
    car.mods = list(body.modifications, ({ category, name, brand, price }) =>
      text(name)
        ? {
            category: text(category),
            name: text(name),
            brand: text(brand) || undefined,
            price: number(price) || undefined,
          }
        : null,
    );
  }
  if (Array.isArray(body.images)) {
    const urls = body.images.map(urlOf).filter(Boolean);
    car.pictures = urls.slice(0, PICTURES_MAX);
  }
  car.kept = { ...car.kept, ...Object.fromEntries(Object.entries(body).filter(([key]) => KEPT.includes(key))) };
}

export function garage(world: World) {
  /** Why a car can't be hidden before its owner has heard what that takes away. */
  function hideRefusal({ id, askingPrice, ownerId }: Car, { hidden, confirmListed, confirmClubs }: Raw) {
    if (hidden !== true) return null;
    if (askingPrice !== undefined && !confirmListed) return { code: "LISTED_CAR", details: {} };
    const clubs = world.clubs.filter(({ members }) =>
      members.some((one) => one.memberId === ownerId && record(one).carId === id),
    );
    return clubs.length && !confirmClubs
      ? { code: "CLUB_CAR", details: { clubs: clubs.map(({ name }) => ({ name })) } }
      : null;
  }

  return new Hono()
    .get("/vehicles/makes", (c) => {
      const makes = catalogOf(world).map(({ id, name }) => ({ id, name }));
      return c.json({ success: true, data: { makes } });
    })
    .get("/vehicles/makes/:id/models", (c) => {
      const make = catalogOf(world).find(({ id }) => id === c.req.param("id"));
      return c.json({ success: true, data: { models: make?.models ?? [] } });
    })
    .get("/vehicles/user", maybeMember(world), (c) => {
      const { userId } = c.req.query();
      const { memberId } = c.var;
      const cars = world.cars.filter((car) => car.ownerId === userId && canSeeInGarage(world, car, memberId));
      const vehicles = cars.slice(0, limitOf(c, 200, 500)).map((car) => show(car, memberId, c.req.url));
      return c.json({ success: true, data: { vehicles } });
    })
    .get("/vehicles/:id", maybeMember(world), (c) => {
      const { memberId } = c.var;
      const car = world.cars.find(({ id }) => id === c.req.param("id"));
      if (!canSeeInGarage(world, car, memberId)) return refuse(c, 404, "NOT_FOUND", "This car is gone.");
      return c.json({ success: true, data: { vehicle: show(car, memberId, c.req.url) } });
    })
    .post("/vehicles", membersOnly(world), async (c) => {
      const body = await readJson(c);
      const nothing = { year: 0, make: "", model: "", color: "", description: "" };
      const lists = { roles: [], features: [], mods: [], pictures: [] };
      const car: Car = { id: randomUUID(), ownerId: c.var.memberId, ...nothing, ...lists, createdAt: Date.now() };
      change(car, body);
      if (!car.make || !car.model || !car.year)
        return refuse(c, 400, "BAD_REQUEST", "Pick a make, a model and a year.");
      world.cars.push(car);
      return c.json({ success: true, data: { vehicle: show(car, c.var.memberId, c.req.url) } }, 201);
    })
    .on(["PUT", "DELETE"], "/vehicles/:id", membersOnly(world), async (c) => {
      const car = world.cars.find(({ id }) => id === c.req.param("id"));
      if (!car) return refuse(c, 404, "NOT_FOUND", "This car is gone.");
      if (car.ownerId !== c.var.memberId) return refuse(c, 403, "NOT_ALLOWED", "That isn't your car.");
      if (c.req.method === "DELETE") {
        world.cars = world.cars.filter((one) => one !== car);
        return c.json({ success: true });
      }
      const body = await readJson(c);
      const refusal = hideRefusal(car, body);
      if (refusal)
        return refuse(c, 409, refusal.code, "Hiding this car takes it off other pages too.", refusal.details);
      change(car, body);
      if (car.hidden) car.askingPrice = undefined;
      return c.json({ success: true, data: { vehicle: show(car, c.var.memberId, c.req.url) } });
    });
}
