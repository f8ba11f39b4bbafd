import { type Raw, text } from "@/lib/read";
import { dotted } from "@/lib/text";

export function when(lastActiveAt: unknown, now = Date.now()) {
  const time = Date.parse(text(lastActiveAt));
  if (Number.isNaN(time)) return "";
  const minutes = Math.round((now - time) / 60_000);
  if (minutes < 2) return "Active now";
  if (minutes < 60) return `${minutes} min ago`;
  const hours = Math.round(minutes / 60);
  return hours < 24 ? `${hours} hr ago` : new Date(time).toLocaleDateString();
}

export const sessionLines = ({ device, platform, current, city, lastActiveAt }: Raw) =>
  ({
    icon: platform === "web" ? "desktop-outline" : "phone-portrait-outline",
    title: (text(device) || text(platform) || "Unknown device") + (current ? "  ·  This device" : ""),
    sub: dotted(text(city), when(lastActiveAt)),
  }) as const;
