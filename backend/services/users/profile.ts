import { list, oneOf, record, text } from "@/lib/read";
import { cutText } from "@/lib/text";
import { bioLength, MAX_BIO_LENGTH, MAX_BIO_MENTIONS } from "@/members/mentions/bioMentions.rules";
import { iso } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { Home, Member, World } from "../../world/world";
import { accountOf, badgesOf, findMember, goneAs, memberTypeSetting, personOf } from "./people";

type Raw = Record<string, unknown>;

const FRAMING = ["coverPosition", "coverZoom", "avatarPosition", "avatarZoom"];

const only = (record: Raw, keys: string[]) =>
  Object.fromEntries(Object.entries(record).filter(([key]) => keys.includes(key)));

function reppinOf(world: World, { reppin }: Member, url: string) {
  const club = world.clubs.find(({ id }) => id === reppin?.clubId);
  const shop = world.shops.find(({ id }) => id === reppin?.shopId);
  return {
    club: club ? { id: club.id, name: club.name, slug: club.slug, image: pictureUrl(club.emblem, url) } : null,
    business: shop ? { id: shop.id, name: shop.name, slug: shop.slug, image: pictureUrl(shop.sign, url) } : null,
  };
}

/** The links in a bio, with the current names of their targets. */
function mentionsOf(world: World, { bioMentions = [] }: Member) {
  return bioMentions.flatMap(({ token, kind, id }) => {
    const shop = kind === "shop" && world.shops.find((one) => one.id === id);
    if (shop) return { token, kind, id, label: shop.name, slug: shop.slug, hidden: false };
    const member = kind === "user" && findMember(world, id);
    if (!member) return [];
    return {
      token,
      kind,
      id,
      username: member.username,
      label: `@${member.username}`,
      hidden: !!goneAs(world, member),
    };
  });
}

function statsOf(world: World, id: string) {
  const made = new Set(
    [...world.entries, ...world.clubPosts].filter((one) => one.authorId === id).map((one) => one.id),
  );
  return {
    followersCount: world.follows.filter(({ followedId }) => followedId === id).length,
    followingCount: world.follows.filter(({ followerId }) => followerId === id).length,
    likesReceived: world.interactions.filter(({ kind, contentId }) => kind === "like" && made.has(contentId)).length,
    buildsCount: world.builds.filter(({ ownerId }) => ownerId === id).length,
    vehiclesCount: world.cars.filter(({ ownerId, hidden }) => ownerId === id && !hidden).length,
  };
}

/** A profile as others see it. A private one has only name, picture and badges. */
export function publicProfile(world: World, member: Member, viewerId: string | undefined, url: string) {
  const person = personOf(world, member.id, url);
  const { isPublic } = member;
  if (!isPublic && viewerId !== member.id) return { ...person, isPublic };
  const hidesCity = member.privacy.showLocation === false;
  return {
    ...person,
    isPublic,
    coverImage: pictureUrl(member.cover, url) ?? null,
    bio: member.bio,
    bioMentions: mentionsOf(world, member),
    location: hidesCity ? null : (member.home?.label ?? null),
    preferences: only(member.preferences, FRAMING),
    stats: statsOf(world, member.id),
    reppin: reppinOf(world, member, url),
    signatureBadge: member.signatureBadge ?? null,
    linkedShopId: member.linkedShopId ?? null,
    createdAt: iso(member.joinedAt),
  };
}

function badgeSetting(world: World, member: Member) {
  const { isVerifiedEmployee, supporter, foundingPlate } = badgesOf(world, member);
  const held = ["memberType", "level", ...(supporter ? ["supporter"] : []), ...(foundingPlate ? ["plate"] : [])];
  if (member.signatureBadge) held.push("signature");
  return { held: isVerifiedEmployee ? ["staff", ...held] : held, picks: member.badgePicks ?? null };
}

export function ownProfile(world: World, member: Member, url: string) {
  const account = accountOf(world, member.id);
  const { home } = member;
  return {
    ...publicProfile(world, member, member.id, url),
    ...(account?.disabled && { ...personOf(world, member.id, url), username: member.username }),
    displayName: member.name,
    email: account?.email,
    avatarOriginal: pictureUrl(member.avatarOriginal, url) ?? null,
    preferences: member.preferences,
    privacy: member.privacy,
    homeLocation: home ?? null,
    location: home?.label ?? null,
    city: home?.city ? home.label : null,
    coordinates: home?.lat === undefined ? null : { lat: home.lat, lng: home.lng },
    country: home?.country ?? member.country ?? null,
    accountType: member.isBrand ? "business" : "individual",
    status: "active",
    accountStatus: account?.disabled ? "disabled" : "active",
    onboardedAt: member.onboardedAt ? iso(member.onboardedAt) : null,
    onboardingIntent: member.clientFields?.onboardingIntent ?? null,
    notificationPreferences: member.notificationPreferences ?? {},
    memberTypeSetting: memberTypeSetting(world, member),
    badgeSetting: badgeSetting(world, member),
  };
}

function readHome(value: unknown): Home | undefined {
  const home = record(value);
  const label = cutText(text(home.label).trim(), 80);
  if (!label) return undefined;
  const place = Object.fromEntries(
    ["city", "region", "country"].flatMap((key) => (text(home[key]) ? [[key, cutText(text(home[key]), 60)]] : [])),
  );
  const point = typeof home.lat === "number" && typeof home.lng === "number" && { lat: home.lat, lng: home.lng };
  return { label, precision: text(home.precision, "place"), source: text(home.source), ...place, ...point };
}

const NAME_BADGES = ["staff", "memberType", "level", "supporter", "plate", "signature"];

/** The fields that members may change themselves. Others in the request are ignored. */
const CHANGES: Record<string, (member: Member, value: unknown) => void> = {
  displayName: (member, value) => {
    member.name = cutText(text(value).trim(), 80);
  },
  bio: (member, value) => {
    member.bio = text(value).trim();
  },
  bioMentionHints: (member, value) => {
    member.bioMentions = list(value, ({ token, kind: sent, id }) => {
      const kind = oneOf(["user", "shop"] as const, sent);
      return kind && { token: text(token), kind, id: text(id) };
    }).slice(0, MAX_BIO_MENTIONS);
  },
  avatar: (member, value) => {
    member.avatar = text(value) || undefined;
  },
  avatarOriginal: (member, value) => {
    member.avatarOriginal = text(value) || undefined;
  },
  coverImage: (member, value) => {
    member.cover = text(value) || undefined;
  },
  homeLocation: (member, value) => {
    member.home = readHome(value);
  },
  // Merged, because screens send only the switches that changed.
  preferences: (member, value) => Object.assign(member.preferences, record(value)),
  privacy: (member, value) => Object.assign(member.privacy, record(value)),
  notificationPreferences: (member, value) => {
    member.notificationPreferences = { ...member.notificationPreferences, ...record(value) };
  },
  onboardingIntent: (member, value) => {
    member.clientFields = { ...member.clientFields, onboardingIntent: value };
  },
  memberTypePreference: (member, value) => {
    member.showAs = value === "driver" || value === "spotter" ? value : undefined;
  },
  badgePicks: (member, value) => {
    const picks = Array.isArray(value) ? value.filter((badge) => NAME_BADGES.includes(badge)) : null;
    member.badgePicks = picks && [...new Set<string>(picks)].slice(0, 2);
  },
  onboardedAt: (member, value) => {
    member.onboardedAt = Date.parse(text(value)) || member.onboardedAt;
  },
};

/** Applies the changes. When one is refused, returns the reason and applies none. */
export function changeProfile(member: Member, changes: Raw) {
  const bio = text(changes.bio).trim();
  if (bioLength(bio) > MAX_BIO_LENGTH) {
    return { code: "BIO_TOO_LONG", error: `A bio can have at most ${MAX_BIO_LENGTH} characters.` };
  }
  const home = "homeLocation" in changes ? readHome(changes.homeLocation) : member.home;
  if (changes.onboardedAt && !home && !member.isBrand && !member.profileKind) {
    return { code: "HOME_AREA_REQUIRED", error: "Tell us where you are based first." };
  }
  for (const [field, value] of Object.entries(changes)) {
    if (Object.hasOwn(CHANGES, field)) CHANGES[field]?.(member, value);
  }
  return null;
}
