import { clamp } from "@/lib/numbers";

const HEX = /^#([\da-f]{3}|[\da-f]{6}|[\da-f]{8})$/i;
const FUNCTIONAL = /^rgba?\(((?:\s*\d*\.?\d+\s*,){2,3}\s*\d*\.?\d+\s*)\)$/i;

/** Parses a colour into red, green, blue and alpha. */
function readColor(color: string) {
  const hex = HEX.exec(color)?.[1];
  if (hex) {
    const pairs = (hex.length === 3 ? hex.replace(/./g, "$&$&") : hex).match(/../g) ?? [];
    const [red = 0, green = 0, blue = 0, alpha = 255] = pairs.map((pair) => Number.parseInt(pair, 16));
    return [red, green, blue, alpha / 255];
  }
  const numbers = FUNCTIONAL.exec(color)?.[1]?.split(",").map(Number);
  return numbers && [...numbers, 1].slice(0, 4);
}

export function mixColor(from: string, to: string, t: number) {
  const share = clamp(t || 0, 0, 1);
  const start = readColor(from.trim());
  const end = readColor(to.trim());
  if (!start || !end) return share < 0.5 ? from : to;
  const mixed = start.map((channel, index) => channel + ((end[index] ?? 0) - channel) * share);
  const rgb = mixed.slice(0, 3).map((channel) => clamp(Math.round(channel), 0, 255));
  return `rgba(${rgb.join(",")},${Number(clamp(mixed[3] ?? 1, 0, 1).toFixed(3))})`;
}

/** Blends a translucent colour with an opaque background into "#rrggbb", the only form that native libraries accept. */
export function solidColor(color: string, over: string) {
  const [red = 0, green = 0, blue = 0, alpha = 1] = readColor(color) ?? [];
  const ground = readColor(over) ?? [];
  const mixed = [red, green, blue].map((channel, n) => Math.round(channel * alpha + (ground[n] ?? 0) * (1 - alpha)));
  return `#${mixed.map((channel) => channel.toString(16).padStart(2, "0")).join("")}`;
}
