import { createHash } from "node:crypto";

const known = new Map<string, string>();

/** The same UUID for the same name, so that the demo's records keep their ids from one start to the next. */
export function idOf(name: string) {
  const id = known.get(name);
  if (id) return id;
  const hex = createHash("sha256").update(name).digest("hex");
  const made = `${hex.slice(0, 8)}-${hex.slice(8, 12)}-5${hex.slice(13, 16)}-a${hex.slice(17, 20)}-${hex.slice(20, 32)}`;
  known.set(name, made);
  return made;
}

export const clubId = (slug: string) => idOf(`club ${slug}`);
export const shopId = (slug: string) => idOf(`shop ${slug}`);
/** The id of a demo chat, by its members' usernames as the demo lists them: "marit chidi". */
export const chatId = (usernames: string) => idOf(`chat ${usernames}`);
export const clubChatId = (clubSlug: string, name: string) => idOf(`club chat ${clubSlug} ${name}`);
