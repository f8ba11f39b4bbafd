// Threads between a member and a shop. They are stored in the providers service, not in the messages service.
import { filled, isRecord, list, oneOf, type Raw, record, text } from "@/lib/read";

export type ShopChatGroup = {
  id: string;
  /** "inquiry" for a customer's thread with the shop. */
  kind: string;
  guestUserId: string | null;
  lastMessageAt: string | null;
  lastMessagePreview: string | null;
  lastMessageUserId: string | null;
};

export type ShopChatEntry = {
  service: { id: string; businessName: string | null; avatar: string | null; verified: boolean };
  /** Whether the viewer is on the shop's team. */
  isMember: boolean;
  groups: ShopChatGroup[];
  /** When the viewer last read each group, by group id. */
  chatReads: Record<string, string>;
};

type Author = { displayName?: string | null; username?: string | null };

export type ShopChatMessage = {
  id: string;
  createdAt?: string | null;
  content?: string | null;
  /** The shop's messages reach a customer without this and without `sentBy`. */
  userId?: string | null;
  serviceId?: string | null;
  author?: (Author & { kind?: "booth" | "user"; avatar?: string | null; verified?: boolean }) | null;
  sentBy?: Author | null;
};

const readGroup = (raw: Raw): ShopChatGroup | null =>
  text(raw.id)
    ? {
        id: text(raw.id),
        kind: text(raw.kind),
        guestUserId: filled(raw.guestUserId),
        lastMessageAt: filled(raw.lastMessageAt),
        lastMessagePreview: filled(raw.lastMessagePreview),
        lastMessageUserId: filled(raw.lastMessageUserId),
      }
    : null;

export function readShopChatEntry(raw: Raw): ShopChatEntry | null {
  const { id, businessName, avatar, verified } = record(raw.service);
  if (!text(id)) return null;
  return {
    service: { id: text(id), businessName: filled(businessName), avatar: filled(avatar), verified: !!verified },
    isMember: raw.isMember === true,
    groups: list(raw.groups, readGroup),
    chatReads: Object.fromEntries(Object.entries(record(raw.chatReads)).map(([group, at]) => [group, text(at)])),
  };
}

type MaybeEntry = ShopChatEntry | null | undefined;
type Viewer = string | null | undefined;

const inquiriesOf = (entry: MaybeEntry) => entry?.groups.filter(({ kind }) => kind === "inquiry") ?? [];

const newestOf = (groups: ShopChatGroup[]) =>
  groups.reduce<ShopChatGroup | null>(
    (newest, group) => (!newest || (group.lastMessageAt ?? "") > (newest.lastMessageAt ?? "") ? group : newest),
    null,
  );

export const ownInquiryOf = (entry: MaybeEntry, me: Viewer) =>
  me ? newestOf(inquiriesOf(entry).filter(({ guestUserId }) => guestUserId === me)) : null;

/** The thread that a shop's row in the member's inbox stands for. */
export const shopRowThread = (entry: MaybeEntry, me: Viewer) => ownInquiryOf(entry, me) ?? newestOf(inquiriesOf(entry));

/** Where to send the member when the shop's own inbox can't be shown. */
export function inboxFallback(entry: MaybeEntry, me: Viewer, state: "unavailable" | "denied") {
  const own = ownInquiryOf(entry, me);
  if (own) return { groupId: own.id, side: "customer" } as const;
  const newest = state === "unavailable" && entry?.isMember ? newestOf(inquiriesOf(entry)) : null;
  return newest && ({ groupId: newest.id, side: "shop" } as const);
}

export class ShopInboxUnavailableError extends Error {
  override name = "ShopInboxUnavailableError";
  readonly code = "SHOP_INBOX_UNAVAILABLE";
  constructor(message = "The shop inbox is not available on this server yet.") {
    super(message);
  }
}

export const isShopInboxUnavailable = (error: unknown) => record(error).code === "SHOP_INBOX_UNAVAILABLE";

export type ShopInbox = { shop: Raw | null; role: "owner" | "staff"; threads: unknown[]; nextCursor: string | null };

/** A response without a role or threads is an error, not an empty inbox. */
export function readShopInboxBody(body: unknown): ShopInbox {
  const { shop, threads, nextCursor } = record(body);
  const role = oneOf(["owner", "staff"] as const, record(body).role);
  if (!role || !Array.isArray(threads)) throw new ShopInboxUnavailableError();
  return { shop: isRecord(shop) ? shop : null, role, threads, nextCursor: text(nextCursor) || null };
}
