import { randomUUID } from "node:crypto";
import { Hono } from "hono";
import { POST_VISIBILITIES } from "@/feed/visibility/visibility.rules";
import { normalizeKind } from "@/garage/journal/journalKinds.rules";
import { list, text } from "@/lib/read";
import { iso, readJson, refuse } from "../answers";
import { pictureUrl } from "../pictures";
import { maybeMember, membersOnly } from "../tokens";
import type { Entry, World } from "../world/world";
import { makeView, type View } from "./feed/items";
import { flip, likersPage } from "./likes";
import { isKeptFrom } from "./rights";
import { spotRefOf } from "./spots/tagged";
import { isUploadOf } from "./uploads";
import { personOf, withProfile } from "./users/people";

const GONE = "This entry is gone.";

function showFitted({ mileage, ...fitted }: NonNullable<Entry["fitted"]>, hidesMileage: boolean) {
  return { ...fitted, mileageAtFitting: hidesMileage ? undefined : mileage };
}

/** An entry as the journal gives it. The feed has a shape of its own for it. */
export function showEntry({ world, viewerId, url, counts, openCar }: View, entry: Entry) {
  const { id, buildId, authorId, kind, updateType, title, words, pictures, fitted, visibility, createdAt } = entry;
  const build = world.builds.find((one) => one.id === buildId);
  const car = build && openCar(build.carId);
  const { stats, liked } = counts("journey", id);
  return {
    id,
    buildId,
    userId: authorId,
    author: personOf(world, authorId, url),
    build: { title: build?.title, year: car?.year, make: car?.make, model: car?.model },
    kind,
    updateType,
    title,
    content: words,
    images: pictures.map(({ picture, caption }, order) => ({
      url: pictureUrl(picture, url),
      order,
      isPrimary: order === 0,
      caption,
    })),
    modifications: fitted && showFitted(fitted, car?.mileagePrivate === true && viewerId !== authorId),
    spot: spotRefOf(world, entry.spotId),
    visibility,
    likeCount: stats.likes,
    isLiked: liked,
    commentCount: stats.comments,
    createdAt: iso(createdAt),
  };
}

/** The entries of journals, and their likes. */
export function journal(world: World) {
  const find = (id: string, viewerId: string | undefined) =>
    world.entries.find(
      (entry) => entry.id === id && !isKeptFrom(world, { contentType: "journey", contentId: id }, viewerId),
    );

  return new Hono()
    .get("/:id", maybeMember(world), (c) => {
      const entry = find(c.req.param("id"), c.var.memberId);
      if (!entry) return refuse(c, 404, "NOT_FOUND", GONE);
      const update = showEntry(makeView(world, c.var.memberId, c.req.url), entry);
      return c.json({ success: true, data: { update, relatedUpdates: [] } });
    })
    .use(membersOnly(world))
    .post("/", withProfile(world), async (c) => {
      const { memberId } = c.var;
      const body = await readJson(c);
      const build = world.builds.find(({ id }) => id === body.buildId);
      if (!build) return refuse(c, 404, "NOT_FOUND", "This build is gone.");
      if (build.ownerId !== memberId) return refuse(c, 403, "NOT_ALLOWED", "That isn't your build.");
      const words = text(body.content).trim();
      const pictures = list(body.images, ({ url, caption }) => ({
        picture: text(url),
        ...(text(caption) && { caption: text(caption) }),
      }));
      if (!words && pictures.length === 0) return refuse(c, 400, "BAD_REQUEST", "Write something, or add a photo.");
      if (!pictures.every(({ picture }) => isUploadOf(world, memberId)(picture)))
        return refuse(c, 400, "NOT_YOUR_PHOTO", "Upload the photos first.");
      const entry = {
        id: randomUUID(),
        buildId: build.id,
        authorId: memberId,
        kind: normalizeKind(body.kind),
        updateType: text(body.updateType),
        title: text(body.title).trim(),
        words,
        pictures,
        spotId: spotRefOf(world, body.spotId)?.id,
        visibility: POST_VISIBILITIES.find((one) => one === body.visibility) ?? "PUBLIC",
        createdAt: Date.now(),
      };
      world.entries.push(entry);
      return c.json({ success: true, data: { update: { id: entry.id, buildId: build.id } } }, 201);
    })
    .delete("/:id", (c) => {
      const entry = find(c.req.param("id"), c.var.memberId);
      if (!entry) return refuse(c, 404, "NOT_FOUND", GONE);
      if (entry.authorId !== c.var.memberId) return refuse(c, 403, "NOT_ALLOWED", "That isn't your entry.");
      world.entries = world.entries.filter((one) => one !== entry);
      return c.json({ success: true });
    })
    .post("/:id/like", (c) => {
      const entry = find(c.req.param("id"), c.var.memberId);
      if (!entry) return refuse(c, 404, "NOT_FOUND", GONE);
      const liked = flip(world, c.var.memberId, "like", { contentType: "journey", contentId: entry.id });
      const likes = world.interactions.filter((one) => one.kind === "like" && one.contentId === entry.id);
      return c.json({ success: true, data: { liked, likeCount: likes.length } });
    })
    .get("/:id/likes", (c) => {
      const entry = find(c.req.param("id"), c.var.memberId);
      if (!entry) return refuse(c, 404, "NOT_FOUND", GONE);
      return likersPage(world, { contentType: "journey", contentId: entry.id }, c);
    });
}
