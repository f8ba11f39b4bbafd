import { randomUUID } from "node:crypto";
import { type Context, Hono } from "hono";
import { POST_VISIBILITIES } from "@/feed/visibility/visibility.rules";
import { isValidDateInput, normalizeKind } from "@/garage/journal/journalKinds.rules";
import { isRecord, numeric, oneOf, type Raw, records, text, trimmed } from "@/lib/read";
import { readJson, refuse } from "../../answers";
import { maybeMember, membersOnly } from "../../tokens";
import type { Entry, World } from "../../world/world";
import { makeView } from "../feed/items";
import { flip, likersPage } from "../likes";
import { isKeptFrom } from "../rights";
import { spotRefOf } from "../spots/tagged";
import { withProfile } from "../users/people";
import { allowedPicture, buildGone, notYourBuild, notYourPhoto } from "./access";
import { newestFirst } from "./journal";
import { journalOf, showEntry } from "./show";

const RELATED = 6;

const gone = (c: Context) => refuse(c, 404, "NOT_FOUND", "This entry is gone.");
const notYours = (c: Context) => refuse(c, 403, "NOT_ALLOWED", "That isn't your entry.");

function readFitted(sent: unknown): Entry["fitted"] {
  if (!isRecord(sent)) return undefined;
  const { mileageAtFitting, parts, items, ...rest } = sent;
  return {
    ...rest,
    parts: Array.isArray(parts) ? parts.map((name) => text(name)) : [],
    ...(Array.isArray(items) && { items: records(items) }),
    mileage: numeric(mileageAtFitting) ?? undefined,
  };
}

/** Single entries of journals, and their likes. */
export function entries(world: World) {
  const find = (id: string, viewerId: string | undefined) =>
    world.entries.find(
      (entry) => entry.id === id && !isKeptFrom(world, { contentType: "journey", contentId: id }, viewerId),
    );

  /** The entry with the fields that were sent, or the refusal of one of them. */
  function written(c: Context, before: Entry, body: Raw): Entry | Response {
    const entry = {
      ...before,
      title: text(body.title, before.title).trim(),
      words: text(body.content, before.words).trim(),
      updateType: text(body.updateType, before.updateType),
      visibility: oneOf(POST_VISIBILITIES, body.visibility) ?? before.visibility,
    };
    if ("kind" in body) entry.kind = normalizeKind(body.kind);
    if (entry.kind !== "build") entry.sortOrder = undefined;
    if ("spotId" in body) entry.spotId = spotRefOf(world, body.spotId)?.id;
    if ("modifications" in body) entry.fitted = readFitted(body.modifications);
    if ("displayDate" in body) entry.displayDate = trimmed(body.displayDate) || undefined;
    if (!isValidDateInput(entry.displayDate ?? "")) return refuse(c, 400, "BAD_REQUEST", "That isn't a date.");
    if ("images" in body) {
      const held = before.pictures.map(({ picture }) => picture);
      entry.pictures = [];
      for (const { url, caption, order: _order, isPrimary: _cover, ...clientFields } of records(body.images)) {
        const picture = allowedPicture(world, c, held, url);
        if (!picture) return notYourPhoto(c);
        const more = Object.keys(clientFields).length > 0;
        entry.pictures.push({
          picture,
          ...(text(caption) && { caption: text(caption) }),
          ...(more && { clientFields }),
        });
      }
    }
    const isEmpty = !entry.title && !entry.words && entry.pictures.length === 0;
    return isEmpty ? refuse(c, 400, "BAD_REQUEST", "Write something, or add a photo.") : entry;
  }

  return new Hono()
    .get("/:id", maybeMember(world), (c) => {
      const entry = find(c.req.param("id"), c.var.memberId);
      if (!entry) return gone(c);
      const view = makeView(world, c.var.memberId, c.req.url);
      const others = journalOf(world, entry.buildId, c.var.memberId).filter((other) => other !== entry);
      const relatedUpdates = others
        .sort(newestFirst)
        .slice(0, RELATED)
        .map((other) => showEntry(view, other));
      return c.json({ success: true, data: { update: showEntry(view, entry), relatedUpdates } });
    })
    .post("/", membersOnly(world), withProfile(world), async (c) => {
      const body = await readJson(c);
      const build = world.builds.find(({ id }) => id === body.buildId);
      if (!build) return buildGone(c);
      if (build.ownerId !== c.var.memberId) return notYourBuild(c);
      const ids = { id: randomUUID(), buildId: build.id, authorId: build.ownerId };
      const blank = { updateType: "", title: "", words: "", pictures: [], createdAt: Date.now() };
      const entry = written(c, { ...ids, ...blank, kind: "build", visibility: "PUBLIC" }, body);
      if (!("authorId" in entry)) return entry;
      world.entries.push(entry);
      return c.json({ success: true, data: { update: { id: entry.id, buildId: build.id } } }, 201);
    })
    .put("/:id", membersOnly(world), async (c) => {
      const body = await readJson(c);
      const entry = find(c.req.param("id"), c.var.memberId);
      if (!entry) return gone(c);
      if (entry.authorId !== c.var.memberId) return notYours(c);
      const changed = written(c, entry, body);
      if (!("authorId" in changed)) return changed;
      Object.assign(entry, changed);
      return c.json({ success: true });
    })
    .delete("/:id", membersOnly(world), (c) => {
      const entry = find(c.req.param("id"), c.var.memberId);
      if (!entry) return gone(c);
      if (entry.authorId !== c.var.memberId) return notYours(c);
      world.entries = world.entries.filter((one) => one !== entry);
      return c.json({ success: true });
    })
    .post("/:id/like", membersOnly(world), (c) => {
      const entry = find(c.req.param("id"), c.var.memberId);
      if (!entry) return gone(c);
      const liked = flip(world, c.var.memberId, "like", { contentType: "journey", contentId: entry.id });
      const likes = world.interactions.filter((one) => one.kind === "like" && one.contentId === entry.id);
      return c.json({ success: true, data: { liked, likeCount: likes.length } });
    })
    .get("/:id/likes", membersOnly(world), (c) => {
      const entry = find(c.req.param("id"), c.var.memberId);
      return entry ? likersPage(world, { contentType: "journey", contentId: entry.id }, c) : gone(c);
    });
}
