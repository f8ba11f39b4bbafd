// Until chats are open, none holds anything unread.
export const useChatUnread = () => 0;
export async function refreshChatUnread(_force = false) {}
export function clearChatUnread() {}
