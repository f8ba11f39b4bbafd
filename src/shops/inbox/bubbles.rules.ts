// How a message between a customer and a shop is displayed to each side.
import type { ShopChatMessage } from "@/chat/shopChats.rules";
import { isRecord, trimmed } from "@/lib/read";
import { customerLabel, nameOrHandle } from "./threads.rules";

export type ChatSide = "shop" | "customer";

export type ShopBubbleView = {
  mine: boolean;
  fromShop: boolean;
  align: "left" | "right";
  name: string | null;
  avatar: string | null;
  verified: boolean;
  /** Tells the shop's team which member sent a message in the shop's name. */
  teamLine: string | null;
};

type Viewer = string | null | undefined;

/**
 * Derived from the messages, since a link can claim either side. The route only counts when the messages don't tell.
 */
export function chatSideOf(routeSide: unknown, messages: readonly ShopChatMessage[], viewerId: Viewer): ChatSide {
  const showsCustomer = ({ author, userId, sentBy }: ShopChatMessage) =>
    author?.kind === "booth" ? !userId && !sentBy : author?.kind === "user" && !!viewerId && userId === viewerId;
  const showsShop = ({ author, userId, sentBy }: ShopChatMessage) =>
    isRecord(sentBy) || (author?.kind === "user" && !!viewerId && !!userId && userId !== viewerId);
  if (messages.some(showsCustomer)) return "customer";
  return messages.some(showsShop) || routeSide === "shop" ? "shop" : "customer";
}

export function bubbleView(
  message: ShopChatMessage,
  side: ChatSide,
  viewerId: Viewer,
  shopName?: string | null,
): ShopBubbleView {
  const { author, userId, sentBy } = message;
  const fromShop = author?.kind === "booth";
  const mine = !!viewerId && userId === viewerId;
  const plain = { fromShop, verified: false, teamLine: null };
  const left = { ...plain, mine: false, align: "left", avatar: author?.avatar || null } as const;
  const right = { ...plain, mine, align: "right", name: null, avatar: null } as const;

  if (side === "customer") {
    if (!fromShop) return mine ? right : { ...left, name: nameOrHandle(author) };
    return {
      ...left,
      name: trimmed(author?.displayName) || trimmed(shopName) || "Shop",
      verified: author?.verified === true,
    };
  }
  if (!fromShop) return { ...left, name: customerLabel(author) };
  const sender = mine ? "you" : `sent by ${nameOrHandle(sentBy) ?? "a teammate"}`;
  return { ...right, teamLine: `As ${trimmed(shopName) || trimmed(author?.displayName) || "the shop"} · ${sender}` };
}

/** Sorted with the oldest first. An incoming message replaces the one with the same id. */
export function mergeThread(current: readonly ShopChatMessage[], incoming: readonly ShopChatMessage[]) {
  const byId = new Map([...current, ...incoming].filter(({ id }) => id).map((message) => [message.id, message]));
  const timeOf = ({ createdAt }: ShopChatMessage) => createdAt ?? "";
  return [...byId.values()].sort((a, b) => Number(timeOf(a) > timeOf(b)) - Number(timeOf(a) < timeOf(b)));
}
