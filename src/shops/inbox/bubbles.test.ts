import type { ShopChatMessage } from "@/chat/shopChats.rules";
import { bubbleView, chatSideOf, mergeThread } from "./bubbles.rules";
import { inboxPreview, toInboxThread } from "./threads.rules";

describe("a shop chat", () => {
  const fromShop: ShopChatMessage = { id: "1", author: { kind: "booth" } };
  const fromCustomer: ShopChatMessage = { id: "2", userId: "c", author: { kind: "user" }, createdAt: "2026" };

  test("decides the viewer's side from its messages, whatever the link says", () => {
    expect(chatSideOf("shop", [fromCustomer, fromShop], "x")).toBe("customer");
    expect(chatSideOf(undefined, [fromCustomer], "x")).toBe("shop");
    expect(chatSideOf("shop", [], "x")).toBe("shop");
  });

  test("shows the team which member wrote, and the customer only the shop's name", () => {
    const byTeam = { ...fromShop, userId: "gus" };
    expect(bubbleView(byTeam, "shop", "rafael", "Brass Nut").teamLine).toBe("As Brass Nut · sent by a teammate");
    expect(bubbleView(byTeam, "customer", "c", "Brass Nut")).toMatchObject({
      name: "Brass Nut",
      teamLine: null,
      align: "left",
    });
  });

  test("merges messages by id, sorts them by time, and has a preview for a blank reply", () => {
    const edited = { ...fromCustomer, content: "new" };
    expect(mergeThread([fromCustomer], [edited, fromShop])).toEqual([fromShop, edited]);
    const thread = toInboxThread({ groupId: "g", lastMessage: { preview: "\n", at: "2026", fromShop: true } });
    expect(thread && inboxPreview(thread, "Halden")).toBe("Halden: Message");
  });
});
