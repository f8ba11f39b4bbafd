import { idOf, shopId } from "../ids";
import { memberId } from "../people";
import type { ShopChat } from "./records";
import { DAY, HOUR, MINUTE } from "./talk";

type Inquiry = {
  shop: string;
  owner: string;
  customer: string;
  listingTitle?: string;
  begunAgo: number;
  /** Whether the recipient has read the last line. */
  read: boolean;
  /** Customer and shop take turns. The customer begins. */
  lines: string[];
};

const BRASS_NUT = { shop: "brass-nut", owner: "rafael" };

const INQUIRIES: Inquiry[] = [
  {
    ...BRASS_NUT,
    customer: "marit",
    listingTitle: "Carburettor synchronisation",
    begunAgo: 5 * HOUR,
    read: false,
    lines: [
      "It idles like a tractor when it's cold. Is that the carburettors again?",
      "Probably. Does it clear up after five minutes?",
      "After ten, and a stern word.",
      "Then it's the choke cable. Bring it on Thursday, lift two is free.",
    ],
  },
  {
    ...BRASS_NUT,
    customer: "jonas",
    listingTitle: "Pre-purchase inspection, classics",
    begunAgo: 2 * HOUR,
    read: false,
    lines: ["I found a wagon in Guelph. The seller says there is no rust. Can you go and prove him wrong?"],
  },
  {
    ...BRASS_NUT,
    customer: "chidi",
    begunAgo: 4 * DAY,
    read: true,
    lines: ["Do you still have room for winter storage?", "Full until April, sorry. I've put you first on the list."],
  },
  {
    shop: "halden",
    owner: "andre",
    customer: "marit",
    begunAgo: 6 * DAY,
    read: true,
    lines: ["How much tread is left on my winter set?", "Six millimetres all round. Good for two more.", "Thank you!"],
  },
];

export const shopChatId = (shopSlug: string, customer: string) => idOf(`shop chat ${shopSlug} ${customer}`);

export const shopChats = (now: number): ShopChat[] =>
  INQUIRIES.map(({ shop, owner, customer, listingTitle, begunAgo, read, lines }) => {
    const id = shopChatId(shop, customer);
    const createdAt = now - begunAgo;
    const messages = lines.map((words, n) => ({
      id: `${id}-${n}`,
      authorId: memberId(n % 2 ? owner : customer),
      asShop: n % 2 === 1,
      words,
      createdAt: createdAt + n * 12 * MINUTE,
    }));
    const reads = [customer, owner].map(memberId).flatMap((reader) => {
      const seen = messages.findLast(({ authorId }) => read || authorId === reader);
      return seen ? { memberId: reader, readAt: seen.createdAt } : [];
    });
    return { id, shopId: shopId(shop), customerId: memberId(customer), listingTitle, messages, reads, createdAt };
  });
