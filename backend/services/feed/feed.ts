import { Hono } from "hono";
import { iso, limitOf, readJson, refuse } from "../../answers";
import { maybeMember, membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { flip } from "../likes";
import { recapItems } from "../meets/recapItems";
import { hidesWorks } from "../rights";
import { spottingItems } from "../spots/spottings";
import { personOf } from "../users/people";
import { garageCars, hostedMeets, meetsOfFriends, nearbyMeets } from "./cards";
import { type Item, makeView, type View } from "./items";
import { builds, clubPosts, journal, shopPosts, threads } from "./posts";

/** `ALWAYS` is part of every feed. The kinds in `INCLUDED` come only when the query's `include` names them. */
const ALWAYS = [journal, builds, threads, clubPosts];
const INCLUDED = new Map([
  ["shop_posts", shopPosts],
  ["spottings", spottingItems],
  ["garage_cars", garageCars],
  ["host_meets", hostedMeets],
  ["nearby_meets", nearbyMeets],
  ["meet_recaps", recapItems],
  ["meet_going", meetsOfFriends],
]);

type Place = Pick<Item, "createdAt" | "id">;

/** Newest first. Items with equal times are ordered by id, so that a cursor is unambiguous. */
const byNewest = (a: Place, b: Place) => b.createdAt - a.createdAt || (a.id < b.id ? -1 : Number(a.id > b.id));

const cursorOf = ({ createdAt, id }: Place) => Buffer.from(JSON.stringify([createdAt, id])).toString("base64url");

function readCursor(cursor: string): Place | null {
  try {
    const [createdAt, id] = JSON.parse(Buffer.from(cursor, "base64url").toString());
    return typeof createdAt === "number" && typeof id === "string" ? { createdAt, id } : null;
  } catch {
    return null;
  }
}

/** Whether something comes from a person, club or shop that the viewer follows. */
function followedOnly({ world, viewerId, followed }: View) {
  const clubs = world.clubs.filter(
    ({ members, followers }) =>
      followers.includes(String(viewerId)) || members.some(({ memberId }) => memberId === viewerId),
  );
  const shops = world.interactions.filter(
    (one) => one.memberId === viewerId && one.kind === "bookmark" && one.contentType === "service",
  );
  const sources = new Set([...followed, ...clubs.map(({ id }) => id), ...shops.map(({ contentId }) => contentId)]);
  return ({ byId, clubId }: Item) => sources.has(byId) || sources.has(String(clubId));
}

/** What members, clubs and shops have posted. */
export const feed = (world: World) =>
  new Hono()
    .get("/feed", maybeMember(world), (c) => {
      const { before, filter, include = "", authorId } = c.req.query();
      if (filter === "following" && !c.var.memberId) return refuse(c, 401, "TOKEN_INVALID", "Sign in again.");
      const start = before ? readCursor(before) : null;
      if (before && !start) return refuse(c, 400, "BAD_REQUEST", "There is no such page.");

      const view = makeView(world, c.var.memberId, c.req.url);
      const isWanted = filter === "following" ? followedOnly(view) : () => true;
      const isClosed = !!authorId && hidesWorks(world, authorId, c.var.memberId);
      const kinds = include.split(",").flatMap((kind) => INCLUDED.get(kind) ?? []);
      const all = (isClosed ? [] : [...ALWAYS, ...kinds]).flatMap((itemsOf) => itemsOf(view));
      const ids = new Set(all.map(({ id }) => id));
      const left = all
        // A meet by a followed host that is also nearby is listed once, as a nearby meet.
        .filter(({ id }) => !ids.has(id.replace(/^host-/, "nearby-")) || !id.startsWith("host-"))
        .filter((item) => (!authorId || item.byId === authorId) && isWanted(item))
        .filter((item) => !start || byNewest(start, item) < 0)
        .sort(byNewest);
      const page = left.slice(0, limitOf(c, 25));
      const last = page.at(-1);
      const hasMore = page.length < left.length;
      const items = page.map(({ byId, createdAt, ...item }) => ({
        author: personOf(world, byId, c.req.url),
        ...item,
        createdAt: iso(createdAt),
      }));
      return c.json({ success: true, data: { items, hasMore, nextBefore: hasMore && last ? cursorOf(last) : null } });
    })
    .post("/likes", membersOnly(world), async (c) => {
      const { feelerId } = await readJson(c);
      const feeler = world.feelers.find(({ id }) => id === feelerId);
      if (!feeler) return refuse(c, 404, "NOT_FOUND", "This is gone.");
      const liked = flip(world, c.var.memberId, "like", { contentType: "feeler", contentId: feeler.id });
      return c.json({ success: true, liked });
    });
