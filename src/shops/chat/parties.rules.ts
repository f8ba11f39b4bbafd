import type { ShopChatMessage } from "@/chat/shopChats.rules";
import { type Raw, readId, text } from "@/lib/read";
import { isValidBoothId } from "../acting.rules";
import { chatSideOf } from "../inbox/bubbles.rules";
import { customerLabel } from "../inbox/threads.rules";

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

/** Who talks in a thread: what the opener passed, completed from the messages. */
export function partiesOf(route: ChatRoute, messages: ShopChatMessage[], viewerId: string | undefined) {
  const fromShop = messages.find(({ author }) => author?.kind === "booth" && author.displayName);
  const fromCustomer = messages.find(({ author, userId }) => author?.kind === "user" && userId && userId !== viewerId);
  return {
    side: chatSideOf(route.side, messages, viewerId),
    boothId: [route.boothId, route.shopId, messages.find(({ serviceId }) => serviceId)?.serviceId].find(isValidBoothId),
    shopName: route.shopName || fromShop?.author?.displayName || "Shop",
    customerName: route.customerName || customerLabel(fromCustomer?.author ?? {}),
  };
}
