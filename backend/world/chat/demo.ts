import type { CoreWorld } from "../world";
import { chats } from "./chats";
import { clubChats } from "./clubChats";
import type { ChatRecords } from "./records";

export const chatDemo = (world: CoreWorld): ChatRecords => ({
  chats: chats(world.now),
  clubChats: clubChats(world),
});
