import { randomUUID } from "node:crypto";
import { type Context, Hono } from "hono";
import { list, numeric, type Raw, text, texts, trimmed } from "@/lib/read";
import { foldAccents } from "@/lib/text";
import { iso, pageOf, readJson, refuse } from "../../answers";
import { pictureUrl } from "../../pictures";
import { maybeMember, membersOnly } from "../../tokens";
import type { Spot, World } from "../../world/world";
import { countsOf } from "../content";
import { places } from "../maps/gazetteer";
import { kmBetween } from "../near";
import { notify } from "../notifications/notify";
import { isUploadOf, makePhotoUpload } from "../uploads";
import { personOf } from "../users/people";
import { photosOf } from "./tagged";

const SAME_PLACE_KM = 0.075;
/** A map returns its centre with rounding errors even when nobody moved it. */
const UNMOVED_KM = 0.001;
const MAX_PHOTOS = 12;

const options = (...labels: string[]) => labels.map((label) => ({ key: label.toLowerCase().replace(" ", "-"), label }));

const META = {
  tags: options(
    "Urban",
    "Rooftop",
    "Skyline",
    "Neon",
    "Tunnel",
    "Industrial",
    "Waterfront",
    "Lookout",
    "Forest",
    "Back road",
  ),
  bestTime: options("Sunrise", "Golden hour", "Midday", "Blue hour", "Night"),
  space: options("Solo", "Small group", "Large group"),
  access: [...options("Public"), { key: "ask", label: "Ask first" }, ...options("Paid", "Permission")],
};

const known = (field: keyof typeof META, keys: unknown) =>
  texts([keys].flat()).filter((wanted) => META[field].some(({ key }) => key === wanted));

const CITIES = places.filter(({ kind }) => kind === "place");

function nearestCity(pin: { lat: number; lng: number }) {
  const kmTo = (city: { lat: number; lng: number }) => kmBetween(pin, city) ?? Number.POSITIVE_INFINITY;
  const { name, within } = CITIES.reduce((best, city) => (kmTo(city) < kmTo(best) ? city : best));
  const nameOf = (kind: string) => within.find((area) => area.kind === kind)?.name ?? "";
  return { city: name, region: nameOf("region"), country: nameOf("country") };
}

/** The fields that a create and an update share; null without a name or a pin. */
function readFields(body: Raw) {
  const name = trimmed(body.name);
  const lat = numeric(body.latitude);
  const lng = numeric(body.longitude);
  if (name.length < 3 || lat === null || lng === null || Math.abs(lat) > 90 || Math.abs(lng) > 180) return null;
  return {
    name: name.slice(0, 80),
    lat,
    lng,
    description: trimmed(body.description).slice(0, 1000),
    notes: trimmed(body.notes).slice(0, 600),
    tags: known("tags", body.tags),
    bestTime: known("bestTime", body.bestTime),
    space: known("space", body.space)[0] ?? "small-group",
    access: known("access", body.access)[0] ?? "public",
  };
}

function centreOf(c: Context) {
  const lat = numeric(c.req.query("lat"));
  const lng = numeric(c.req.query("lng"));
  return lat === null || lng === null ? undefined : { lat, lng };
}

const gone = (c: Context) => refuse(c, 404, "SPOT_NOT_FOUND", "Spot not found");
const invalid = (c: Context) => refuse(c, 400, "BAD_REQUEST", "A spot needs a name and a place on the map.");
const notYours = (c: Context) => refuse(c, 403, "NOT_ALLOWED", "That isn't yours to change.");
const noPhotos = (c: Context) => refuse(c, 400, "BAD_PHOTOS", "Upload at least one photo first.");

/** Places to photograph cars. */
export function spots(world: World) {
  const find = (c: Context) => world.spots.find(({ id }) => id === c.req.param("id"));

  function showAll(c: Context, found: Spot[]) {
    const counts = countsOf(world, undefined);
    return found.map((spot) => {
      const { creatorId, lat, lng, region, photos: _, removedPhotoIds, createdAt, ...shown } = spot;
      const creator = personOf(world, creatorId, c.req.url);
      const photos = photosOf(world, spot);
      return {
        ...shown,
        latitude: lat,
        longitude: lng,
        state: region,
        photoCount: photos.length,
        coverUrl: pictureUrl(photos[0]?.picture, c.req.url) ?? null,
        likeCount: counts("spot", spot.id).stats.likes,
        createdBy: creatorId,
        creatorUsername: creator.username,
        creatorName: creator.displayName,
        creatorAvatar: creator.avatar,
        createdAt: iso(createdAt),
        distanceKm: kmBetween(centreOf(c), spot) ?? undefined,
      };
    });
  }

  function showOne(c: Context, spot: Spot) {
    const photos = photosOf(world, spot).map(({ picture, memberId, ...photo }) => {
      const { username, ...person } = personOf(world, memberId, c.req.url);
      const accountGone = "accountGone" in person ? person.accountGone : undefined;
      return { ...photo, url: pictureUrl(picture, c.req.url), userId: memberId, username, accountGone };
    });
    const viewer = { isOwner: spot.creatorId === c.get("memberId") };
    return c.json({ success: true, data: { spot: { ...showAll(c, [spot])[0], photos }, viewer } });
  }

  /** Spots around the query's position, nearest first. Without a position, newest first. */
  function inReach(c: Context) {
    const centre = centreOf(c);
    if (!centre) return [...world.spots].sort((a, b) => b.createdAt - a.createdAt);
    const km = (spot: Spot) => kmBetween(centre, spot) ?? 0;
    const radius = numeric(c.req.query("radiusKm")) ?? 100;
    return world.spots.filter((spot) => km(spot) <= radius).sort((a, b) => km(a) - km(b));
  }

  /** Null when one of the photos isn't the member's own upload. */
  function readPhotos(sent: unknown, memberId: string) {
    const photos = list(sent, ({ url }) => ({ id: randomUUID(), picture: text(url), memberId })).slice(0, MAX_PHOTOS);
    return photos.every(({ picture }) => isUploadOf(world, memberId)(picture)) ? photos : null;
  }

  return new Hono()
    .get("/", (c) => {
      const { tags = "", q = "", city = "", country = "" } = c.req.query();
      const holds = (held: string, wanted: string) => foldAccents(held).includes(foldAccents(wanted));
      const found = inReach(c).filter(
        (spot) =>
          texts(tags.split(",")).every((tag) => spot.tags.includes(tag)) &&
          holds(`${spot.name}\n${spot.city}`, q) &&
          holds(spot.city, city) &&
          holds(spot.country, country),
      );
      const { page, next } = pageOf(c, found, { usual: 30 });
      return c.json({ success: true, data: { spots: showAll(c, page), nextToken: next } });
    })
    .get("/map", (c) => {
      const { north = 90, south = -90, east = 180, west = -180 } = c.req.query();
      const found = inReach(c).filter(({ lat, lng }) => lat <= +north && lat >= +south && lng <= +east && lng >= +west);
      return c.json({ success: true, data: { spots: showAll(c, found) } });
    })
    .get("/meta", (c) => c.json({ success: true, data: META }))
    .get("/mine", membersOnly(world), (c) => {
      const mine = inReach(c).filter(({ creatorId }) => creatorId === c.var.memberId);
      return c.json({ success: true, data: { spots: showAll(c, mine) } });
    })
    .get("/:id", maybeMember(world), (c) => {
      const spot = find(c);
      return spot ? showOne(c, spot) : gone(c);
    })
    .use(membersOnly(world))
    .post("/upload-url", async (c) => {
      const made = makePhotoUpload(world, c.req.url, c.var.memberId, text((await readJson(c)).fileType));
      if (!made) return refuse(c, 400, "BAD_TYPE", "Only photos can be added.");
      return c.json({ success: true, data: { uploadUrl: made.uploadUrl, fileUrl: made.fileUrl, key: made.id } });
    })
    .post("/", async (c) => {
      const body = await readJson(c);
      const fields = readFields(body);
      if (!fields) return invalid(c);
      const photos = readPhotos(body.photos, c.var.memberId);
      if (!photos || (!photos.length && body.fromPost !== true)) return noPhotos(c);
      const near = world.spots.find((other) => (kmBetween(other, fields) ?? 0) <= SAME_PLACE_KM);
      if (near && body.force !== true) {
        const [existing] = showAll(c, [near]);
        return c.json({ success: false, code: "NEARBY_SPOT", error: "There is already a spot here", existing }, 409);
      }
      const spot: Spot = {
        id: randomUUID(),
        creatorId: c.var.memberId,
        ...fields,
        ...nearestCity(fields),
        address: trimmed(body.address) || undefined,
        photos,
        createdAt: Date.now(),
      };
      world.spots.push(spot);
      return showOne(c, spot);
    })
    .put("/:id", async (c) => {
      const spot = find(c);
      if (!spot) return gone(c);
      if (spot.creatorId !== c.var.memberId) return notYours(c);
      const body = await readJson(c);
      const fields = readFields(body);
      if (!fields) return invalid(c);
      // When the pin moves, the old address is removed: directions prefer it, and would lead to the old place.
      if ((kmBetween(fields, spot) ?? 0) > UNMOVED_KM) Object.assign(spot, nearestCity(fields), { address: undefined });
      Object.assign(spot, fields, { address: trimmed(body.address) || spot.address });
      return showOne(c, spot);
    })
    .delete("/:id", (c) => {
      const spot = find(c);
      if (!spot) return gone(c);
      if (spot.creatorId !== c.var.memberId) return notYours(c);
      world.spots = world.spots.filter((other) => other !== spot);
      return c.json({ success: true, data: { id: spot.id, status: "removed" } });
    })
    .post("/:id/photos", async (c) => {
      const spot = find(c);
      if (!spot) return gone(c);
      const photos = readPhotos((await readJson(c)).photos, c.var.memberId);
      if (!photos?.length) return noPhotos(c);
      const added = photos.filter(({ picture }) => !spot.photos.some((held) => held.picture === picture));
      spot.photos.push(...added);
      if (added.length) {
        notify(world, spot.creatorId, {
          type: "spot_photo_added",
          title: "New photos at your spot",
          message: spot.name,
          actionUrl: `/spots/${spot.id}`,
          actorId: c.var.memberId,
        });
      }
      return showOne(c, spot);
    })
    .delete("/:id/photos/:photoId", (c) => {
      const spot = find(c);
      const photo = spot && photosOf(world, spot).find(({ id }) => id === c.req.param("photoId"));
      if (!spot || !photo) return refuse(c, 404, "PHOTO_NOT_FOUND", "That photo is gone.");
      if (![spot.creatorId, photo.memberId].includes(c.var.memberId)) return notYours(c);
      if (photo.buildId) spot.removedPhotoIds = [...(spot.removedPhotoIds ?? []), photo.id];
      else spot.photos = spot.photos.filter(({ id }) => id !== photo.id);
      return showOne(c, spot);
    });
}
