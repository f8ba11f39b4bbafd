export const showChatsDot = (unread: number, chatsSelected: boolean) => unread > 0 && !chatsSelected;
