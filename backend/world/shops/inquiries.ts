import { idOf, shopId } from "../ids";
import { memberId } from "../people";
import type { ShopInquiry } from "./records";

const HOUR = 3_600_000;

const INQUIRIES: [by: string, shop: string, hoursAgo: number, words: string, response?: string][] = [
  ["oskar", "brass-nut", 3, "Do you work on twin SUs, or only on Webers?"],
  ["yuki", "brass-nut", 26, "Can I leave the car on Friday evening and fetch it on Tuesday?"],
  ["walter", "brass-nut", 120, "Will you fit parts that I bring?", "Yes, but the warranty on them is yours."],
  ["mei", "halden", 7, "Do you store a set that wasn't bought from you?"],
];

export const shopInquiries = (now: number): ShopInquiry[] =>
  INQUIRIES.map(([by, shop, ago, words, response]) => ({
    id: idOf(`shop inquiry ${by} ${shop}`),
    shopId: shopId(shop),
    customerId: memberId(by),
    words,
    response,
    createdAt: now - ago * HOUR,
  }));
