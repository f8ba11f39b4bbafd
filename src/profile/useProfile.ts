import { useEffect, useEffectEvent, useRef } from "react";
import type { FeedItem } from "@/feed/feed.rules";
import { useFeedLikes } from "@/feed/likes/useFeedLikes";
import type { Build } from "@/garage/builds/builds.rules";
import { hasConstructionAccess } from "@/identity/auth";
import { memberTypeOf } from "@/levels/memberTypes.rules";
import { fetchAuthorFeed } from "@/services/feed/client";
import { fetchBuilds } from "@/services/garage/builds";
import type { Vehicle } from "@/services/garage/vehicles";
import { type Member, statBuilds, statVehicles } from "@/services/users/members";
import {
  type Bounty,
  getBountiesByUser,
  getReviewsByUser,
  getVehiclesByUser,
  type ProfileReview,
} from "@/services/users/profileLists";
import { useLoad } from "@/ui/load/useLoad";

export const ACTIVITY_POST_LIMIT = 40;

type Lists = { builds: Build[]; cars: Vehicle[]; reviews: ProfileReview[]; requests: Bounty[]; posts: FeedItem[] };

export type ProfileContent = Lists & { failed: Partial<Record<keyof Lists, boolean>>; askedAt: number };

const NOTHING: ProfileContent = { builds: [], cars: [], reviews: [], requests: [], posts: [], failed: {}, askedAt: 0 };

const ALL_FAILED = { builds: true, cars: true, reviews: true, requests: true, posts: true };

/**
 * Loads a profile's lists. A list that fails keeps its previous content, so that a lost connection doesn't empty the
 * garage.
 */
async function load(id: string, before = NOTHING): Promise<ProfileContent> {
  if (!id) return NOTHING;
  const content: ProfileContent = { ...before, failed: {}, askedAt: Date.now() };
  const take = <Key extends keyof Lists>(key: Key, answer: Promise<Lists[Key]>) =>
    answer.then(
      (list) => Object.assign(content, { [key]: list }),
      () => Object.assign(content.failed, { [key]: true }),
    );
  const builds = fetchBuilds(undefined, id).then(({ items }) => items);
  await Promise.all([
    take("builds", builds),
    take("cars", getVehiclesByUser(id)),
    take("reviews", getReviewsByUser(id)),
    take("requests", getBountiesByUser(id, hasConstructionAccess())),
    take("posts", fetchAuthorFeed(id, ACTIVITY_POST_LIMIT)),
  ]);
  return content;
}

export type Profile = ReturnType<typeof useProfile>;

/** The content of a member's profile. Pass `knownId` to load it before the `member` record has arrived. */
export function useProfile(member: Member | null, knownId = "") {
  const id = member?.id || knownId;
  const likes = useFeedLikes();
  const { data, error, loading, refreshing, refresh } = useLoad<ProfileContent>((before) => load(id, before), [id]);

  const onContent = useEffectEvent(({ posts, askedAt }: ProfileContent) => void likes.hydrateStats(posts, askedAt));
  useEffect(() => {
    if (data?.posts.length && !data.failed.posts) onContent(data);
  }, [data]);

  // Reloads when the member type changes, which decides how the garage is shown, or when the number of cars or builds
  // does.
  const type = memberTypeOf(member);
  const made = member?.stats ? `${statVehicles(member)} ${statBuilds(member)}` : null;
  const before = useRef({ id, type, made });
  const onChange = useEffectEvent((now: typeof before.current) => {
    const { id, type, made } = before.current;
    before.current = now;
    if (id !== now.id) return;
    if ((type && now.type && type !== now.type) || (made && now.made && made !== now.made)) void refresh();
  });
  useEffect(() => onChange({ id, type, made }), [id, type, made]);

  return { id, ...(data ?? NOTHING), ...(!!error && { failed: ALL_FAILED }), likes, loading, refreshing, refresh };
}
