// Search results by group, limited to what the viewer may see.
import { carName } from "@/garage/carName.rules";
import { foldAccents } from "@/lib/text";
import { pictureUrl } from "../../pictures";
import type { Member, World } from "../../world/world";
import { openBuild } from "../builds/access";
import { sheetOf } from "../builds/show";
import { canSeeMeet } from "../meets/rights";
import { hasEnded, nextSlot } from "../meets/schedule";
import { areApart, followedBy, hasPrivateProfile, isInAudience } from "../rights";
import { groupBy, slugOf } from "../takes/scores";
import { openTakes, showCar } from "../takes/show";
import { findMember, goneAs, peopleNamed, personOf } from "../users/people";
import { matching } from "./matching";

type Search = { world: World; query: string; viewer: Member | undefined; url: string };

function showsAuthor({ world, viewer }: Search, authorId: string) {
  const author = findMember(world, authorId);
  return !!author && !goneAs(world, author) && !(viewer && areApart(author, viewer));
}

function handleOf({ world }: Search, memberId: string) {
  const member = findMember(world, memberId);
  return { username: member?.username, displayName: member?.name };
}

const newestFirst = <T extends { createdAt: number }>(all: T[]) => [...all].sort((a, b) => b.createdAt - a.createdAt);

function people({ world, query, viewer, url }: Search) {
  if (!viewer) return [];
  const followed = followedBy(world, viewer.id);
  const handle = query.startsWith("@") ? foldAccents(query.slice(1)) : "";
  return peopleNamed(world, query, viewer)
    .filter(({ username }) => foldAccents(username).startsWith(handle))
    .map((member) => ({
      kind: "person",
      ...personOf(world, member.id, url),
      isSelf: member === viewer,
      isPrivate: hasPrivateProfile(member),
      isFollowing: followed.has(member.id),
    }));
}

function builds(search: Search) {
  const { world, query, viewer, url } = search;
  const open = newestFirst(world.builds).flatMap(({ id }) => openBuild(world, id, viewer?.id) ?? []);
  return matching(open, query, ({ build, car }) => [build.title, carName(car), car.trim])
    .filter(({ build }) => showsAuthor(search, build.ownerId))
    .map(({ build, car }) => ({
      kind: "build",
      id: build.id,
      title: build.title,
      subtitle: carName(car),
      image: pictureUrl(sheetOf(build, car).pictures[0], url),
      owner: handleOf(search, build.ownerId),
    }));
}

function posts(search: Search) {
  const { world, query, viewer, url } = search;
  return matching(newestFirst(world.entries), query, ({ title, words }) => [title, words]).flatMap((entry) => {
    const build = openBuild(world, entry.buildId, viewer?.id)?.build;
    if (!build || !isInAudience(world, entry, viewer?.id) || !showsAuthor(search, entry.authorId)) return [];
    return {
      kind: "post",
      id: entry.id,
      title: entry.title || entry.words,
      image: pictureUrl(entry.pictures[0]?.picture, url),
      build: { title: build.title },
      owner: handleOf(search, entry.authorId),
    };
  });
}

const threads = (search: Search) =>
  matching(newestFirst(search.world.threads), search.query, ({ title, words, about }) => [
    title,
    words,
    about && carName(about),
  ])
    .filter(({ authorId }) => showsAuthor(search, authorId))
    .map(({ id, title, about, authorId }) => ({
      kind: "thread",
      id,
      title,
      subtitle: about && carName(about),
      author: handleOf(search, authorId),
    }));

const shops = ({ world, query, url }: Search) =>
  matching(
    world.shops.filter(({ provisional }) => !provisional),
    query,
    ({ name, slug, category, place }) => [name, slug, category, place.city],
  ).map((shop) => ({
    kind: "shop",
    id: shop.id,
    name: shop.name,
    avatar: pictureUrl(shop.sign, url),
    category: shop.category,
    location: `${shop.place.city}, ${shop.place.region}`,
    verified: shop.verified === true,
    claimed: !!shop.ownerId,
  }));

function meets({ world, query, viewer, url }: Search) {
  const listed = world.meets.filter((meet) => canSeeMeet(meet, { id: viewer?.id }));
  // Venue and address aren't searched, since some meets withhold them.
  return matching(listed, query, ({ title, summary, place, tags }) => [title, summary, place.city, ...tags])
    .sort((a, b) => Number(hasEnded(a)) - Number(hasEnded(b)))
    .map((meet) => ({
      kind: "meet",
      id: meet.id,
      title: meet.title,
      image: pictureUrl(meet.pictures[0], url),
      date: nextSlot(meet).date,
      weekly: !!meet.weeklyDays?.length,
      location: meet.place.city,
    }));
}

const clubs = ({ world, query, url }: Search) =>
  matching(world.clubs, query, ({ name, place, categories }) => [name, place?.city, ...categories]).map((club) => ({
    kind: "club",
    id: club.id,
    name: club.name,
    image: pictureUrl(club.emblem, url),
    region: club.region ?? club.place?.city,
    official: club.official === true,
  }));

const cars = ({ world, viewer, query, url }: Search) =>
  matching([...groupBy(openTakes(world, viewer?.id), slugOf)], query, ([modelSlug]) => [modelSlug]).map(
    ([modelSlug, takes]) => {
      const { name, thumbnail } = showCar(world, modelSlug, takes, url);
      return { kind: "car", modelSlug, name, image: thumbnail?.url };
    },
  );

export const GROUPS: Record<string, (search: Search) => object[]> = {
  people,
  builds,
  posts,
  threads,
  shops,
  meets,
  clubs,
  cars,
};
