/** A count as a badge shows it, or null when it shows none. */
export function countLabel(count: unknown, cap = 9) {
  if (typeof count !== "number" || !(count > 0)) return null;
  return count > cap ? `${cap}+` : String(Math.floor(count));
}

export const bellA11yLabel = (count: number) => (count > 0 ? `Notifications, ${count} unread` : "Notifications");
