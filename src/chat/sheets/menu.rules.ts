import type { MessageAction } from "../messages/actions.rules";

export const MENU_WIDTH = 236;
export const MENU_ROW_HEIGHT = 46;
export const BAR_HEIGHT = 56;
export const SIDE_MARGIN = 12;

const MENU = {
  reply: { text: "Reply", icon: "arrow-undo-outline" },
  edit: { text: "Edit", icon: "create-outline" },
  copyLink: { text: "Copy link", icon: "link-outline" },
  copy: { text: "Copy", icon: "copy-outline" },
  pin: { text: "Pin", icon: "pin-outline" },
  unpin: { text: "Unpin", icon: "pin" },
  deleteOwn: { text: "Delete", icon: "trash-outline" },
  delete: { text: "Remove message", icon: "trash-outline" },
  unreact: { text: "Remove my reaction", icon: "close-circle-outline" },
  mute: { text: "Mute member", icon: "volume-mute-outline" },
  unmute: { text: "Unmute member", icon: "volume-high-outline" },
  report: { text: "Report message", icon: "flag-outline" },
  retry: { text: "Try again", icon: "refresh" },
  discard: { text: "Delete — it didn't send", icon: "trash-outline" },
} as const;

const DESTRUCTIVE: readonly MessageAction[] = ["deleteOwn", "delete", "discard"];

export const isTimed = (action: MessageAction) => action === "edit" || action === "deleteOwn";

/** With a deadline, Edit and Delete show a countdown and disappear when it ends. */
export function menuRows(actions: readonly MessageAction[], deadline: number | null | undefined, now: number) {
  const left = deadline ? Math.max(0, Math.ceil((deadline - now) / 1000)) : null;
  return actions
    .filter((key) => left !== 0 || !isTimed(key))
    .map((key) => ({
      key,
      label: left && isTimed(key) ? `${MENU[key].text} · ${left}s left` : MENU[key].text,
      icon: MENU[key].icon,
      red: DESTRUCTIVE.includes(key),
    }));
}

export type MenuRow = ReturnType<typeof menuRows>[number];

/** The left edge of the preview and menu for another member's message. */
export const menuLeft = (anchorX: number | undefined, windowWidth: number) =>
  Math.max(SIDE_MARGIN, Math.min(anchorX ?? SIDE_MARGIN, windowWidth - MENU_WIDTH - SIDE_MARGIN));
