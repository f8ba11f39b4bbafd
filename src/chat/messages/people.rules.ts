import type { ChatPerson, ShopContext } from "../types.rules";

export type People = readonly ChatPerson[] | null | undefined;

export const nameOfPerson = (person: Partial<ChatPerson> | undefined) => person?.displayName || person?.username || "";

export const personIn = <P extends ChatPerson>(people: readonly P[] | null | undefined, userId: string | undefined) =>
  people?.find((person) => person.userId === userId);

export const nameIn = (people: People, userId: string | undefined) => nameOfPerson(personIn(people, userId));

/** False for a shop's customer, who sees the shop's name instead of its staff's. */
export const namesPeople = (shop: ShopContext | null | undefined) => !shop || shop.viewerIsShop;

/** The name that a chat shows for an author. `given` is the name that the message itself carries. */
export function callName(
  userId: string | undefined,
  given: string | null | undefined,
  me: string | null,
  people: People,
  shop: ShopContext | null | undefined,
) {
  if (me && userId === me) return "You";
  if (!namesPeople(shop)) return shopName(shop);
  return nameIn(people, userId) || given || "Someone";
}

export const shopName = (shop: ShopContext | null | undefined) => shop?.name || "The shop";
