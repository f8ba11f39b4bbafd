// Converts a screen's record to the item that is sent to a chat.
import { type Raw, record, text } from "@/lib/read";
import { isWebUrl } from "@/lib/trustedUrl";
import type { ShareRef } from "./shareRefs.rules";
import {
  buildIdFromSlug,
  isUuid,
  listingIdFromSlug,
  normalizeShareRef,
  shareUrl,
  trailingUuid,
} from "./shareRefs.rules";

/** `ownerId` is set for vehicles only. The send sheet adds the grant of a meet. */
export type ShareItem = ShareRef;

const field = (value: unknown) => (typeof value === "number" ? String(value) : text(value).trim());

function candidateId(kind: string, object: Raw) {
  const id = field(object.id);
  switch (kind) {
    case "build":
      return buildIdFromSlug(id);
    case "journey":
      return trailingUuid(id);
    case "listing":
      return listingIdFromSlug(id || field(object.itemId));
    case "shop":
      return isUuid(id) ? id : field(object.slug) || id;
    case "route":
      return field(object.routeId) || id;
    case "profile":
      return isUuid(id) ? id : field(object.username) || id;
    default:
      return id;
  }
}

export function shareItemFor(kind: string, value: unknown): ShareItem | null {
  const object = record(value);
  const ref = normalizeShareRef({
    kind,
    id: candidateId(kind, object),
    ownerId: field(object.ownerId) || field(object.userId),
  });
  if (!ref) return null;
  if (kind === "vehicle") return ref.ownerId ? ref : null;
  return { kind, id: ref.slug ?? ref.username ?? ref.id };
}

/** `externalUrl` is the organizer's own link, which is used when sharing outside the app. */
export function meetShare(meet: unknown, organizerShareUrl?: string | null) {
  const id = field(record(meet).id);
  const external = field(organizerShareUrl);
  return {
    item: shareItemFor("meet", { id }),
    url: id ? shareUrl({ kind: "meet", id }) : null,
    externalUrl: isWebUrl(external) ? external : null,
  };
}

const LISTING_REASONS = new Map([
  ["sold", "Sold"],
  ["draft", "Draft — not live yet"],
  ["inactive", "Paused — not live"],
  ["paused", "Paused — not live"],
  ["deleted", "Removed"],
]);

/** Why a listing can't be sent to a chat; undefined when it can. */
export function listingBlockedReason(status: unknown) {
  const word = field(status).toLowerCase();
  return word === "active" ? undefined : (LISTING_REASONS.get(word) ?? "Not live");
}

export const shopBlockedReason = (surfaced: unknown) => (surfaced === false ? "Not on Zentrova yet" : undefined);
