import { randomUUID } from "node:crypto";
import type { Context } from "hono";
import { iso, limitOf } from "../answers";
import type { Interaction, World } from "../world/world";
import { type Content, isOn } from "./content";
import { notifyReaction } from "./notifications/reactions";
import { followedBy, hasPrivateProfile } from "./rights";
import { findMember, goneAs, personOf } from "./users/people";

type Toggle = "like" | "bookmark" | "hide";

/** Toggles a member's like, bookmark or hidden mark. True when it is on now. */
export function flip(world: World, memberId: string, kind: Toggle, content: Content) {
  const isOld = (one: Interaction) => one.memberId === memberId && one.kind === kind && isOn(content)(one);
  const others = world.interactions.filter((one) => !isOld(one));
  const on = others.length === world.interactions.length;
  if (on) others.push({ id: randomUUID(), memberId, kind, ...content, createdAt: Date.now() });
  world.interactions = others;
  if (on && kind === "like") notifyReaction(world, { memberId, ...content });
  return on;
}

/**
 * One page of the members who liked something, latest first, without former or suspended members and private profiles.
 */
export function likersPage(world: World, content: Content, c: Context) {
  const { cursor } = c.req.query();
  const viewerId: string | undefined = c.get("memberId");
  const follows = followedBy(world, viewerId);
  const likes = world.interactions
    .filter((one) => one.kind === "like" && isOn(content)(one))
    .filter(({ memberId }) => {
      const member = findMember(world, memberId);
      return member && !goneAs(world, member) && (memberId === viewerId || !hasPrivateProfile(member));
    })
    .sort((a, b) => b.createdAt - a.createdAt);
  const start = cursor ? likes.findIndex(({ id }) => id === cursor) + 1 : 0;
  const page = likes.slice(start, start + limitOf(c, 30));
  const likers = page.map(({ memberId, createdAt }) => ({
    ...personOf(world, memberId, c.req.url),
    likedAt: iso(createdAt),
    viewerFollows: follows.has(memberId),
    isViewer: memberId === viewerId,
  }));
  const nextCursor = start + page.length < likes.length ? page.at(-1)?.id : null;
  return c.json({ success: true, data: { likers, nextCursor } });
}
