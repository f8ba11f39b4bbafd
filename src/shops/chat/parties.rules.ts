import type { ShopChatMessage } from "@/chat/shopChats.rules";
import { type Raw, readId, text } from "@/lib/read";
import { isValidBoothId } from "../acting.rules";
import { chatSideOf } from "../inbox/bubbles.rules";
import { customerLabel, nameOrHandle } from "../inbox/threads.rules";

export type ChatRoute = ReturnType<typeof readChatRoute>;
export type Parties = ReturnType<typeof partiesOf>;

export const readChatRoute = (params: Raw) => ({
  groupId: readId(params.groupId),
  side: text(params.side),
  boothId: text(params.boothId),
  shopId: text(params.shopId),
  shopName: text(params.shopName),
  customerName: text(params.customerName),
  customerAvatar: text(params.customerAvatar),
});

/** The two sides of a thread. Anyone can write a link, so its names are only used until messages have loaded. */
export function partiesOf(route: ChatRoute, messages: ShopChatMessage[], viewerId: string | undefined) {
  const fromShop = messages.find(({ author }) => author?.kind === "booth" && author.displayName);
  const fromCustomer = messages.find(({ author, userId }) => author?.kind === "user" && userId && userId !== viewerId);
  return {
    side: chatSideOf(route.side, messages, viewerId),
    boothId: [route.boothId, route.shopId, messages.find(({ serviceId }) => serviceId)?.serviceId].find(isValidBoothId),
    shopName: fromShop?.author?.displayName || route.shopName || "Shop",
    customerName: nameOrHandle(fromCustomer?.author) || route.customerName || customerLabel({}),
  };
}
