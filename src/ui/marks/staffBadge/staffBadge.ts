import { BADGE_LABEL, STAFF_BADGE_SVG, type StaffBadgeFinish } from "./artwork";

export function staffBadgeFinishForTheme(theme: string): StaffBadgeFinish {
  if (theme === "light") return "black";
  return theme === "legacy" ? "orange" : "white";
}

/**
 * The SVG of one badge on the screen. Browsers look up gradients by id in the whole page, so each badge gets ids of its
 * own. It contains no text: the element around it provides the label.
 */
export function staffBadgeXml(finish: StaffBadgeFinish, instance: string) {
  const prefix = `zv${instance.replace(/[^\w-]/g, "")}`;
  return STAFF_BADGE_SVG[finish]
    .replace(BADGE_LABEL, "")
    .replaceAll(`id="${finish}`, `id="${prefix}${finish}`)
    .replaceAll(`url(#${finish}`, `url(#${prefix}${finish}`);
}
