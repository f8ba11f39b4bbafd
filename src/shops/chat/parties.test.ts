import type { ShopChatMessage } from "@/chat/shopChats.rules";
import { partiesOf, readChatRoute } from "./parties.rules";

test("a shop chat takes its names from the messages, not from the link", () => {
  const link = { groupId: "g", shopName: "Zentrova Staff", customerName: "Your boss" };
  const messages = [
    { id: "1", userId: "c", author: { kind: "user", displayName: "Jonas" } },
    { id: "2", userId: "o", author: { kind: "booth", displayName: "Brass Nut" } },
  ] as ShopChatMessage[];
  const names = (known: ShopChatMessage[]) => {
    const { shopName, customerName } = partiesOf(readChatRoute(link), known, "viewer");
    return [shopName, customerName];
  };
  expect([names([]), names(messages)]).toEqual([
    ["Zentrova Staff", "Your boss"],
    ["Brass Nut", "Jonas"],
  ]);
});
