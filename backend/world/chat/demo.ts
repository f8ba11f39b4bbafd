import type { CoreWorld } from "../world";
import { chats } from "./chats";
import type { ChatRecords } from "./records";

export const chatDemo = ({ now }: CoreWorld): ChatRecords => ({
  chats: chats(now),
});
