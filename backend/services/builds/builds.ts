import { randomUUID } from "node:crypto";
import { type Context, Hono } from "hono";
import { isRecord, oneOf, type Raw, records, text, texts, trimmed } from "@/lib/read";
import { pageOf, readJson, refuse } from "../../answers";
import { maybeMember, membersOnly } from "../../tokens";
import type { Build, World } from "../../world/world";
import { canSeeCar, hidesWorks } from "../rights";
import { makePhotoUpload } from "../uploads";
import { withProfile } from "../users/people";
import { allowedPicture, buildGone, notYourBuild, notYourPhoto, openBuild } from "./access";
import { entries } from "./entries";
import { follows } from "./follows";
import { journal } from "./journal";
import { sheetOf, showBuild } from "./show";

const STATUSES = ["PLANNING", "IN_PROGRESS", "COMPLETED", "ON_HOLD"] as const;

const isAmount = (value: unknown): value is number => Number.isFinite(value) && Number(value) >= 0;

/** The fields of an edit that belong to the build's sheet. Fields that weren't sent are left out. */
function sheetChanges(body: Raw) {
  const sheet: NonNullable<Build["sheet"]> = {};
  for (const field of ["trim", "color", "drivetrain", "transmission"] as const) {
    if (typeof body[field] === "string") sheet[field] = trimmed(body[field]);
  }
  if (isAmount(body.mileage)) sheet.mileage = body.mileage;
  if (typeof body.mileagePrivate === "boolean") sheet.mileagePrivate = body.mileagePrivate;
  if (isRecord(body.engineSpecs)) sheet.engineSpecs = body.engineSpecs;
  if (Array.isArray(body.tags)) sheet.tags = texts(body.tags);
  if (Array.isArray(body.modifications)) {
    sheet.modifications = records(body.modifications).map((part) => ({ ...part, name: text(part.name) }));
  }
  return sheet;
}

/** The builds service: builds, their journals and their followers. */
export function builds(world: World) {
  function uploadAddress(c: Context, { fileType }: Raw) {
    const made = makePhotoUpload(world, c.req.url, c.get("memberId"), text(fileType));
    if (!made) return refuse(c, 400, "BAD_TYPE", "Only photos can be added.");
    return c.json({ success: true, data: { uploadUrl: made.uploadUrl, imageUrl: made.fileUrl, key: made.id } });
  }

  function start(c: Context, { garageVehicleId: carId, title, description }: Raw) {
    const car = world.cars.find(({ id }) => id === carId);
    if (!car || car.ownerId !== c.get("memberId")) return refuse(c, 403, "NOT_ALLOWED", "That isn't a car of yours.");
    if (car.hidden) {
      const error = "Make this car public to post it";
      return c.json({ success: false, code: "CAR_HIDDEN", error, vehicleId: car.id }, 409);
    }
    const linked = world.builds.find((build) => build.carId === car.id);
    if (linked) {
      const error = "This car has a build already.";
      return c.json({ success: false, code: "CAR_ALREADY_LINKED", error, existingBuildId: linked.id }, 409);
    }
    const id = randomUUID();
    const words = { title: trimmed(title) || "My build", description: trimmed(description) };
    const fresh = { status: "PLANNING" as const, followers: [], views: 0, createdAt: Date.now() };
    world.builds.push({ id, carId: car.id, ownerId: car.ownerId, ...words, ...fresh });
    return c.json({ success: true, data: { id } }, 201);
  }

  return new Hono()
    .route("/journey", entries(world))
    .route("/builds", journal(world))
    .route("/builds", follows(world))
    .get("/", maybeMember(world), (c) => {
      const { userId } = c.req.query();
      const cars = new Map([...world.cars, ...world.removedCars].map((car) => [car.id, car]));
      const found = world.builds
        .filter(({ ownerId }) => !userId || (ownerId === userId && !hidesWorks(world, userId, c.var.memberId)))
        .sort((one, other) => other.createdAt - one.createdAt)
        .flatMap((build) => {
          const car = cars.get(build.carId);
          return canSeeCar(car, c.var.memberId) ? [{ build, car }] : [];
        });
      const { page, next } = pageOf(c, found);
      const items = page.map(({ build, car }) => showBuild(world, build, car, c.var.memberId, c.req.url));
      return c.json({ success: true, data: { items, nextToken: next } });
    })
    .get("/:id", maybeMember(world), (c) => {
      const found = openBuild(world, c.req.param("id"), c.var.memberId);
      if (!found) return buildGone(c);
      const build = showBuild(world, found.build, found.car, c.var.memberId, c.req.url);
      return c.json({ success: true, data: { build } });
    })
    .post("/", membersOnly(world), withProfile(world), async (c) => {
      const body = await readJson(c);
      return "fileName" in body ? uploadAddress(c, body) : start(c, body);
    })
    .post("/upload-url", membersOnly(world), async (c) => uploadAddress(c, await readJson(c)))
    .put("/:id", membersOnly(world), async (c) => {
      const body = await readJson(c);
      const found = openBuild(world, c.req.param("id"), c.var.memberId);
      if (!found) return buildGone(c);
      const { build, car } = found;
      if (build.ownerId !== c.var.memberId) return notYourBuild(c);
      if ("title" in body && !trimmed(body.title)) return refuse(c, 400, "BAD_REQUEST", "Give the build a title.");

      const sheet = sheetChanges(body);
      // `imagesToDelete` deletes no file, since the garage car may show the same one: the new list unlinks it.
      if (Array.isArray(body.images)) {
        const held = sheetOf(build, car).pictures;
        const pictures = records(body.images).map(({ url }) => allowedPicture(world, c, held, url));
        if (!pictures.every((picture) => picture !== null)) return notYourPhoto(c);
        sheet.pictures = pictures;
      }
      build.sheet = { ...build.sheet, ...sheet };
      build.title = trimmed(body.title) || build.title;
      build.description = text(body.description, build.description).trim();
      build.status = oneOf(STATUSES, body.status) ?? build.status;
      if (isAmount(body.totalInvested)) build.totalInvested = body.totalInvested;
      return c.json({ success: true });
    })
    .delete("/:id", membersOnly(world), (c) => {
      const build = world.builds.find(({ id }) => id === c.req.param("id"));
      if (!build) return buildGone(c);
      if (build.ownerId !== c.var.memberId) return notYourBuild(c);
      world.builds = world.builds.filter((one) => one !== build);
      const car = world.cars.find(({ id }) => id === build.carId);
      if (car) car.sharedBuildId = undefined;
      return c.json({ success: true });
    });
}
