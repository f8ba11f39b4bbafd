import { mentionLinkParts } from "@/feed/mentions/mentions.rules";
import { cutText } from "@/lib/text";
import type { CoreWorld, Interaction, World } from "../../world/world";
import { isRecapKeptFrom } from "../meets/recapItems";
import { isKeptFrom } from "../rights";
import { findByUsername, findMember } from "../users/people";
import { type Notice, notify } from "./notify";

type Reaction = Pick<Interaction, "memberId" | "contentType" | "contentId" | "words">;
type Subject = { ownerId: string | undefined; noun: string; actionUrl: string };
/** The demo creates notifications before spots and recaps, so those collections can be missing. */
type Records = CoreWorld & Partial<World>;

const byId = <T extends { id: string }>(all: T[] | undefined, id: string | undefined) =>
  all?.find((one) => one.id === id);

/** The content that was liked or commented on, with its owner. */
export function subjectOf(world: Records, { contentType, contentId: id }: Reaction): Subject | undefined {
  switch (contentType) {
    case "journey":
      return { ownerId: byId(world.entries, id)?.authorId, noun: "post", actionUrl: `/journey/${id}` };
    case "build":
      return { ownerId: byId(world.builds, id)?.ownerId, noun: "build", actionUrl: `/community/builds/${id}` };
    case "club_post":
      return { ownerId: byId(world.clubPosts, id)?.authorId, noun: "club post", actionUrl: `/post/${id}` };
    case "vehicle": {
      const car = byId(world.cars, id.split("~").at(-1));
      return car && { ownerId: car.ownerId, noun: "car", actionUrl: `/my-garage/${car.id}?owner=${car.ownerId}` };
    }
    case "meet_recap":
      return { ownerId: byId(world.meetRecaps, id)?.authorId, noun: "meet photos", actionUrl: `/meets/recaps/${id}` };
    case "spot":
      return { ownerId: byId(world.spots, id)?.creatorId, noun: "photo spot", actionUrl: `/spots/${id}` };
    case "spotting":
      return { ownerId: byId(world.spottings, id)?.spotterId, noun: "spotting", actionUrl: `/spotting/${id}` };
    case "shop_post": {
      const shop = byId(world.shops, byId(world.shopPosts, id)?.shopId);
      return shop && { ownerId: shop.ownerId, noun: "shop's post", actionUrl: `/services/${shop.id}?post=${id}` };
    }
    default: {
      const thread = byId(world.threads, id);
      return thread && { ownerId: thread.authorId, noun: "thread", actionUrl: `/community/forums/posts/${id}` };
    }
  }
}

/** The notification of a comment, or without words of a like. */
export function reactionNotice(
  name: string,
  { memberId: actorId, words }: Reaction,
  { noun, actionUrl }: Subject,
): Notice {
  return words
    ? { type: "comment", title: `${name} commented on your ${noun}`, message: cutText(words, 140), actionUrl, actorId }
    : { type: "like", title: "New like", message: `${name} liked your ${noun}`, actionUrl, actorId };
}

/** Notifies the owner, and members whom a comment mentions if they may see it. */
export function notifyReaction(world: World, reaction: Reaction) {
  const subject = subjectOf(world, reaction);
  const actor = findMember(world, reaction.memberId);
  if (!subject?.ownerId || !actor) return;
  const name = actor.name || actor.username;
  const notice = reactionNotice(name, reaction, subject);
  // Liking something again after an unlike notifies nobody twice.
  const isRepeat = world.notifications.some(
    ({ type, actorId, actionUrl }) => type === "like" && actorId === actor.id && actionUrl === notice.actionUrl,
  );
  if (reaction.words || !isRepeat) notify(world, subject.ownerId, notice);

  const mentioned = mentionLinkParts(reaction.words)
    .flatMap((part) => (part.type === "mention" && findByUsername(world, part.handle)?.id) || [])
    .filter(
      (id) => id !== subject.ownerId && !isKeptFrom(world, reaction, id) && !isRecapKeptFrom(world, reaction, id),
    );
  notify(world, mentioned, { ...notice, type: "mention", title: `${name} mentioned you` });
}
