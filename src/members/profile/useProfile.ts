import { useEffect, useEffectEvent, useRef } from "react";
import type { FeedItem } from "@/feed/feed.rules";
import { useFeedLikes } from "@/feed/likes/useFeedLikes";
import type { Build } from "@/garage/builds/builds.rules";
import { hasConstructionAccess } from "@/identity/auth";
import { memberTypeOf } from "@/levels/memberTypes.rules";
import { fetchBuilds } from "@/services/builds";
import { fetchAuthorFeed } from "@/services/feed/client";
import { type Member, statBuilds, statVehicles } from "@/services/members";
import {
  type Bounty,
  getBountiesByUser,
  getReviewsByUser,
  getVehiclesByUser,
  type ProfileReview,
} from "@/services/profileLists";
import type { Vehicle } from "@/services/users/vehicles";
import { useLoad } from "@/ui/load/useLoad";

export const ACTIVITY_POST_LIMIT = 40;

export type ProfileContent = {
  builds: Build[];
  cars: Vehicle[];
  reviews: ProfileReview[];
  requests: Bounty[];
  posts: FeedItem[];
  postsFailed: boolean;
  askedAt: number;
};

const NOTHING: ProfileContent = {
  builds: [],
  cars: [],
  reviews: [],
  requests: [],
  posts: [],
  postsFailed: false,
  askedAt: 0,
};

/** Whatever can't be had is missing alone. */
async function load(id: string): Promise<ProfileContent> {
  if (!id) return NOTHING;
  const askedAt = Date.now();
  const [builds, cars, reviews, requests, posts] = await Promise.all([
    fetchBuilds(undefined, id).catch(() => null),
    getVehiclesByUser(id),
    getReviewsByUser(id),
    getBountiesByUser(id, hasConstructionAccess()),
    fetchAuthorFeed(id, ACTIVITY_POST_LIMIT).catch(() => null),
  ]);
  return { builds: builds?.items ?? [], cars, reviews, requests, posts: posts ?? [], postsFailed: !posts, askedAt };
}

/** What a member made, for their profile. */
export function useProfile(member: Member | null) {
  const id = member?.id ?? "";
  const likes = useFeedLikes();
  const { data, loading, refreshing, refresh } = useLoad(() => load(id), [id]);

  const onContent = useEffectEvent(({ posts, askedAt }: ProfileContent) => void likes.hydrateStats(posts, askedAt));
  useEffect(() => {
    if (data?.posts.length) onContent(data);
  }, [data]);

  // The garage shows by what its owner shows as. Other counts mean that a car or a build came or went.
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

  return { ...(data ?? NOTHING), likes, loading, refreshing, refresh };
}
