import { BADGE_LABEL, STAFF_BADGE_SVG, type StaffBadgeFinish } from "./artwork";

export function staffBadgeFinishForTheme(theme: string): StaffBadgeFinish {
  if (theme === "light") return "black";
  return theme === "legacy" ? "orange" : "white";
}

/**
 * The artwork for one place on the screen: browsers look gradients up by their ids in the whole page, so each drawn
 * badge has its own. It has no words: the box around it says what it means there.
 */
export function staffBadgeXml(finish: StaffBadgeFinish, instance: string) {
  const prefix = `zv${instance.replace(/[^\w-]/g, "")}`;
  return STAFF_BADGE_SVG[finish]
    .replace(BADGE_LABEL, "")
    .replaceAll(`id="${finish}`, `id="${prefix}${finish}`)
    .replaceAll(`url(#${finish}`, `url(#${prefix}${finish}`);
}
