import { Hono } from "hono";
import { BUILD_ENTRY_KINDS, type EntryKind, entriesOfKind } from "@/garage/journal/journalKinds.rules";
import { oneOf, texts } from "@/lib/read";
import { iso, pageOf, readJson, refuse } from "../../answers";
import { maybeMember, membersOnly } from "../../tokens";
import type { Entry, World } from "../../world/world";
import { makeView } from "../feed/items";
import { buildGone, notYourBuild, openBuild } from "./access";
import { journalOf, showEntry } from "./show";

function section(entries: Entry[], kind: EntryKind) {
  const dated = entries.map((entry) => ({ ...entry, createdAt: iso(entry.createdAt), entry }));
  return entriesOfKind(dated, kind).map(({ entry }) => entry);
}

export const newestFirst = (one: Entry, other: Entry) => other.createdAt - one.createdAt;

/** A build's journal by section, and the owner's order of its build updates. */
export const journal = (world: World) =>
  new Hono()
    .get("/:id/journey", maybeMember(world), (c) => {
      const build = openBuild(world, c.req.param("id"), c.var.memberId)?.build;
      if (!build) return buildGone(c);
      const all = journalOf(world, build.id, c.var.memberId);
      const kind = oneOf(BUILD_ENTRY_KINDS, c.req.query("kind"));
      const found = kind ? section(all, kind) : all.sort(newestFirst);
      const { page, next } = pageOf(c, found, { param: "lastKey" });
      const view = makeView(world, c.var.memberId, c.req.url);
      const counts = BUILD_ENTRY_KINDS.map((each) => [each, all.filter((entry) => entry.kind === each).length]);
      const data = {
        updates: page.map((entry) => showEntry(view, entry)),
        hasMore: next !== null,
        lastKey: next,
        totalCount: found.length,
        counts: Object.fromEntries(counts),
        customOrder: all.some(({ sortOrder }) => sortOrder !== undefined),
      };
      return c.json({ success: true, data });
    })
    .put("/:id/journey/order", membersOnly(world), async (c) => {
      const body = await readJson(c);
      const build = openBuild(world, c.req.param("id"), c.var.memberId)?.build;
      if (!build) return buildGone(c);
      if (build.ownerId !== c.var.memberId) return notYourBuild(c);
      const order = body.reset === true ? [] : texts(body.order);
      if (body.reset !== true && order.length === 0) return refuse(c, 400, "BAD_REQUEST", "There is no order to save.");
      for (const entry of journalOf(world, build.id, build.ownerId)) {
        const place = entry.kind === "build" ? order.indexOf(entry.id) : -1;
        entry.sortOrder = place < 0 ? undefined : order.length - place;
      }
      return c.json({ success: true });
    });
