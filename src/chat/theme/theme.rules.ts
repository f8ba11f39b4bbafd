import { record } from "@/lib/read";
import type { ChatTheme, ThemeLook, Wallpaper } from "../types.rules";

export const DEFAULT_WALLPAPER = "none";
export const DEFAULT_BUBBLE = "default";
export const DEFAULT_THEME: ChatTheme = { wallpaper: DEFAULT_WALLPAPER, bubble: DEFAULT_BUBBLE };

type Colours = [from: string, to: string, ink: string];

const gradient = ([from, to, ink]: Colours): Wallpaper => ({ from, to, ink });
const wallpaper = (id: string, label: string, light: Colours, dark: Colours) => ({
  id,
  label,
  light: gradient(light),
  dark: gradient(dark),
});

export const CHAT_WALLPAPERS = [
  { id: DEFAULT_WALLPAPER, label: "Default", light: null, dark: null },
  wallpaper("asphalt", "Asphalt", ["#ECEDEF", "#D9DCE1", "#3A3F47"], ["#15171B", "#22262D", "#E6E8EB"]),
  wallpaper("sunset", "Sunset", ["#FFE8D6", "#FFD1E0", "#5A2A1E"], ["#2A1622", "#3A1F14", "#FFE3D3"]),
  wallpaper("ocean", "Ocean", ["#DDEFFF", "#C9E4F5", "#163A57"], ["#0D1B2A", "#13324A", "#D8ECFA"]),
  wallpaper("forest", "Forest", ["#E3F1E4", "#CFE5D3", "#1F4229"], ["#0F1E14", "#1A3323", "#D9F0DF"]),
  wallpaper("carbon", "Carbon", ["#E6E6E6", "#CFCFCF", "#2B2B2B"], ["#0E0E0E", "#1E1E1E", "#E5E5E5"]),
  wallpaper("track", "Track day", ["#FFF4E0", "#FFE2B8", "#5A3A0A"], ["#1C140A", "#2E1F0D", "#FFE9C7"]),
  wallpaper("midnight", "Midnight", ["#E4E2F7", "#D2CFF0", "#2C2766"], ["#120F2A", "#211C47", "#E2DFFF"]),
];

export const CHAT_BUBBLES = [
  { id: DEFAULT_BUBBLE, label: "ZV orange", bg: null, text: null },
  { id: "graphite", label: "Graphite", bg: "#2B2F36", text: "#FFFFFF" },
  { id: "navy", label: "Navy", bg: "#1E3A5F", text: "#FFFFFF" },
  { id: "racing-green", label: "Racing green", bg: "#1F5E3B", text: "#FFFFFF" },
  { id: "crimson", label: "Crimson", bg: "#9F1D2D", text: "#FFFFFF" },
  { id: "royal", label: "Royal blue", bg: "#3B3FB6", text: "#FFFFFF" },
  { id: "teal", label: "Teal", bg: "#0F6E73", text: "#FFFFFF" },
  { id: "purple", label: "Purple", bg: "#6B2FA3", text: "#FFFFFF" },
  { id: "sand", label: "Sand", bg: "#E9DCC4", text: "#1A1A1A" },
  { id: "sky", label: "Sky", bg: "#CFE6FA", text: "#0B2540" },
];

const wallpaperRow = (wanted: unknown) => CHAT_WALLPAPERS.find(({ id }) => id === wanted);
const bubbleRow = (wanted: unknown) => CHAT_BUBBLES.find(({ id }) => id === wanted);

export const cleanTheme = (value: unknown): ChatTheme => ({
  wallpaper: wallpaperRow(record(value).wallpaper)?.id ?? DEFAULT_WALLPAPER,
  bubble: bubbleRow(record(value).bubble)?.id ?? DEFAULT_BUBBLE,
});

export function themeLook(theme: ChatTheme, scheme: "light" | "dark"): ThemeLook {
  const bubble = bubbleRow(theme.bubble);
  return {
    wallpaper: wallpaperRow(theme.wallpaper)?.[scheme] ?? null,
    bubble: bubble?.bg ? { bg: bubble.bg, text: bubble.text } : null,
  };
}
