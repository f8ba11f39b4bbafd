import { mentionLinkParts } from "@/feed/mentions/mentions.rules";
import { cutText } from "@/lib/text";
import type { Interaction, World } from "../../world/world";
import { isKeptFrom } from "../rights";
import { findByUsername, findMember } from "../users/people";
import { type Notice, notify } from "./notify";

type Reaction = Pick<Interaction, "memberId" | "contentType" | "contentId" | "words">;
type Subject = { ownerId: string | undefined; noun: string; actionUrl: string };
type Records = Pick<World, "entries" | "builds" | "cars" | "clubPosts" | "threads" | "members">;

const byId = <T extends { id: string }>(all: T[], id: string | undefined) => all.find((one) => one.id === id);

/** What a like or a comment is on. */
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
    default: {
      const thread = byId(world.threads, id);
      return thread && { ownerId: thread.authorId, noun: "thread", actionUrl: `/community/forums/posts/${id}` };
    }
  }
}

/** A comment when it has words, else a like. */
export function reactionNotice(
  name: string,
  { memberId: actorId, words }: Reaction,
  { noun, actionUrl }: Subject,
): Notice {
  return words
    ? { type: "comment", title: `${name} commented on your ${noun}`, message: cutText(words, 140), actionUrl, actorId }
    : { type: "like", title: "New like", message: `${name} liked your ${noun}`, actionUrl, actorId };
}

/** Tells the owner, and whoever a comment mentions and may see it. */
export function notifyReaction(world: World, reaction: Reaction) {
  const subject = subjectOf(world, reaction);
  const actor = findMember(world, reaction.memberId);
  if (!subject?.ownerId || !actor) return;
  const name = actor.name || actor.username;
  const notice = reactionNotice(name, reaction, subject);
  // Taking a like back and giving it again tells nobody twice.
  const isRepeat = world.notifications.some(
    ({ type, actorId, actionUrl }) => type === "like" && actorId === actor.id && actionUrl === notice.actionUrl,
  );
  if (reaction.words || !isRepeat) notify(world, subject.ownerId, notice);

  const mentioned = mentionLinkParts(reaction.words)
    .flatMap((part) => (part.type === "mention" && findByUsername(world, part.handle)?.id) || [])
    .filter((id) => id !== subject.ownerId && !isKeptFrom(world, reaction, id));
  notify(world, mentioned, { ...notice, type: "mention", title: `${name} mentioned you` });
}
