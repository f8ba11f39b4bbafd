import { chatId, clubChatId } from "../../backend/world/ids";
import type { Visits } from "../visit";

export const visits: Visits = {
  "/chat/[id]": [
    { name: "of two", id: () => chatId("marit rafael") },
    { name: "of a group", id: () => chatId("marit samira jonas") },
  ],
  "/club-chat/[groupId]": [
    { name: "as a moderator", id: () => clubChatId("night-shift", "General") },
    { name: "read-only", id: () => clubChatId("old-iron", "Announcements") },
  ],
};
