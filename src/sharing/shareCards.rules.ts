import { isRecord, type Raw, record, text, trimmed } from "@/lib/read";
import { isShareKind, type ShareKind, type ShareRef, shareRefKey } from "./shareRefs.rules";

type Party = { avatar: string | null; verified: boolean };

/** A shared item as the viewer may see it. `url` and `title` are guaranteed only for available items. */
export type ShareCardData = {
  kind: ShareKind;
  id: string;
  state: "available" | "sold" | "unavailable";
  url: string;
  title: string;
  subtitle: string;
  image: string;
  badge: string;
  facts: Raw;
  /** For a profile, this is the member. */
  owner: (Party & { userId: string; username: string }) | null;
  shop: (Party & { name: string }) | null;
};

/** The fields that the messages service accepts: an owner only for a car, a grant only for a meet. */
export function sentRef({ kind, id, ownerId, grant }: ShareRef) {
  if (kind === "vehicle" && ownerId) return { kind, id, ownerId };
  return kind === "meet" && grant ? { kind, id, grant } : { kind, id };
}

export const shareCardsBody = (refs: ShareRef[]) => ({ refs: refs.map(sentRef) });

/** Meets with a grant are cached separately, since a private meet's card depends on it. */
export const loaderKey = (ref: ShareRef) => `${shareRefKey(ref)}${ref.kind === "meet" && ref.grant ? "#g" : ""}`;

export function isShareCard(value: unknown): value is Raw & Pick<ShareCardData, "kind" | "state"> {
  const { kind, state, url, title } = record(value);
  const isComplete = state === "available" && typeof url === "string" && typeof title === "string";
  return isShareKind(kind) && (isComplete || state === "sold" || state === "unavailable");
}

const partyOf = ({ avatar, verified }: Raw): Party => ({ avatar: text(avatar) || null, verified: verified === true });

export function readShareCard(value: unknown): ShareCardData | null {
  if (!isShareCard(value)) return null;
  const { kind, state, owner, shop } = value;
  return {
    kind,
    id: text(value.id),
    state,
    url: text(value.url),
    title: text(value.title),
    subtitle: text(value.subtitle),
    image: text(value.image),
    badge: text(value.badge),
    facts: record(value.facts),
    owner: isRecord(owner)
      ? { userId: text(owner.userId), username: trimmed(owner.username), ...partyOf(owner) }
      : null,
    shop: isRecord(shop) ? { name: trimmed(shop.name), ...partyOf(shop) } : null,
  };
}
