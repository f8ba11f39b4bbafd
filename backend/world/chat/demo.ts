import type { CoreWorld } from "../world";
import { chats } from "./chats";
import { clubChats } from "./clubChats";
import { stickers, webPages } from "./extras";
import type { ChatRecords } from "./records";
import { shopChats } from "./shopChats";

export const chatDemo = (world: CoreWorld): ChatRecords => ({
  chats: chats(world.now),
  clubChats: clubChats(world),
  shopChats: shopChats(world.now),
  stickers: stickers(),
  chatThemes: [],
  webPages: webPages(),
});
