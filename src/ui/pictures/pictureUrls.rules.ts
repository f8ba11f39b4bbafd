import { text, urlOf } from "@/lib/read";
import { optimizerUrl } from "./imageUrl.rules";

export const DEFAULT_AVATAR_PATH = "/default/profilePicture/ZVDefaultBlack.png";
export const DEFAULT_BANNER_PATH = "/default/profileBanner/ZVDefaultBannerBlack.png";

/** The picture resized to about the width in which it is shown, if the site's image optimizer supports its address. */
export const optimized = (url: string | null | undefined, width = 828) => optimizerUrl(url, width);

export function resolveAvatar(url: string | null | undefined) {
  const address = text(url);
  if (!address.trim()) return null;
  return optimized(/^\s*data:/i.test(address) ? DEFAULT_AVATAR_PATH : address, 128);
}

const isOptimized = (url: string | null | undefined): url is string => !!url?.includes("/_next/image");

const resized = (url: string, width: number, quality: number) =>
  url.replace(/&w=\d+/, `&w=${width}`).replace(/&q=\d+/, `&q=${quality}`);

/** A tiny copy of an optimized picture, shown blurred while the full one loads. */
export const previewOf = (url: string | null | undefined) => (isOptimized(url) ? resized(url, 16, 25) : null);

export const atWidth = (url: string | null | undefined, width: number) =>
  isOptimized(url) ? resized(url, width, 80) : url || null;

export const imageUrl = (image: unknown) => optimized(urlOf(image)) || null;
