import { Hono } from "hono";
import { MAX_QUERY_LENGTH, SEARCH_PAGE_SIZE } from "@/sharing/search/search.rules";
import { pageOf } from "../../answers";
import { maybeMember } from "../../tokens";
import type { World } from "../../world/world";
import { findMember } from "../users/people";
import { GROUPS } from "./groups";

/** How many results each group has when all groups are searched. */
const TOP_HITS = 3;

/** Searches everything that has a name. */
export const search = (world: World) =>
  new Hono().get("/all", maybeMember(world), (c) => {
    const { q = "", type = "top" } = c.req.query();
    const query = q.slice(0, MAX_QUERY_LENGTH).trim();
    const handleOnly = query.startsWith("@");
    const viewer = findMember(world, c.var.memberId ?? "");
    const paging = { usual: type === "top" ? TOP_HITS : SEARCH_PAGE_SIZE, most: SEARCH_PAGE_SIZE, param: "cursor" };

    const groups = Object.entries(GROUPS)
      .filter(([group]) => query && (handleOnly ? group === "people" : type === "top" || type === group))
      .map(([group, find]) => {
        if (group === "people" && !viewer) return [group, { items: [], nextCursor: null, signInRequired: true }];
        const { page, next } = pageOf(c, find({ world, query, viewer, url: c.req.url }), paging);
        return [group, { items: page, nextCursor: next }];
      });
    const data = { query: { text: query, handleOnly }, type, signedIn: !!viewer, groups: Object.fromEntries(groups) };
    return c.json({ success: true, data });
  });
