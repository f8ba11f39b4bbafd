import { iso } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { Car, Take, World } from "../../world/world";
import { sheetOf } from "../builds/show";
import { canSeeCar } from "../rights";
import { badgesOf, findMember, goneAs } from "../users/people";
import { issueClusters, scoreOf, slugOf, weightOf, yearsOf } from "./scores";

/** The takes that a viewer may read. A take on the author's own car is hidden while the car is, or was when deleted. */
export function openTakes(world: World, viewerId: string | undefined) {
  return world.takes.filter((take) => {
    if (take.ownership !== "owner") return true;
    const isAbout = (car: Car) =>
      car.ownerId === take.authorId && car.year === take.year && slugOf(car) === slugOf(take);
    const present = world.cars.filter(isAbout);
    const owned = present.length ? present : world.removedCars.filter(isAbout);
    return owned.length === 0 || owned.some((car) => canSeeCar(car, viewerId));
  });
}

/** The author of a take, never with their account id. Anonymous authors are hidden completely. */
function authorOf(world: World, take: Take, url: string) {
  const member = findMember(world, take.authorId);
  if (!take.named || !member || goneAs(world, member)) return { name: "Zentrova member", named: false };
  const { name, username, avatar } = member;
  return { ...badgesOf(world, member), name: name || username, username, avatar: pictureUrl(avatar, url), named: true };
}

export function showTake(world: World, take: Take, url: string, viewerId?: string) {
  const { id, make, model, year, score, ownership, verified, text, topics, issue, helpfulTo, editedAt } = take;
  return {
    ...{ id, make, model, year, score, ownership, verified, text, topics, issue },
    modelSlug: slugOf(take),
    weight: weightOf(take),
    photos: take.photos.map(({ picture, capturedAt }) => ({
      url: pictureUrl(picture, url),
      capturedAt: capturedAt ? iso(capturedAt) : null,
    })),
    helpfulCount: helpfulTo.length,
    createdAt: iso(take.createdAt),
    editedAt: editedAt && iso(editedAt),
    author: authorOf(world, take, url),
    viewer: { isAuthor: take.authorId === viewerId, ...(viewerId && { markedHelpful: helpfulTo.includes(viewerId) }) },
  };
}

function thumbnailOf(world: World, slug: string, url: string) {
  for (const car of world.cars) {
    if (!canSeeCar(car) || slugOf(car) !== slug) continue;
    const build = world.builds.find(({ carId }) => carId === car.id);
    const cover = build && sheetOf(build, car).pictures[0];
    if (cover) return { url: pictureUrl(cover, url), buildId: build.id, userId: build.ownerId };
  }
  return null;
}

/** `takes` are all takes on one model, at least one. */
export function showCar(world: World, modelSlug: string, takes: Take[], url: string) {
  const { make, model } = takes[0] ?? {};
  const { value, label, ...counts } = scoreOf(takes);
  return {
    modelSlug,
    make,
    model,
    name: `${make} ${model}`,
    score: value,
    scoreLabel: label,
    ...counts,
    issueCount: issueClusters(takes).length,
    discussionCount: world.threads.filter(({ about }) => about && slugOf(about) === modelSlug).length,
    thumbnail: thumbnailOf(world, modelSlug, url),
    years: yearsOf(takes),
    lastActivityAt: iso(Math.max(...takes.map(({ createdAt }) => createdAt))),
  };
}
