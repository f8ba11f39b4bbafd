import { text, urlOf } from "@/lib/read";
import { optimizerUrl } from "./imageUrl.rules";

export const DEFAULT_AVATAR_PATH = "/default/profilePicture/ZVDefaultBlack.png";
export const DEFAULT_BANNER_PATH = "/default/profileBanner/ZVDefaultBannerBlack.png";

/** The picture at about the width it is drawn in, through the site's image optimizer where that can be. */
export const optimized = (url: string | null | undefined, width = 828) => optimizerUrl(url, width);

export function resolveAvatar(url: string | null | undefined) {
  const address = text(url);
  if (!address.trim()) return null;
  return optimized(/^\s*data:/i.test(address) ? DEFAULT_AVATAR_PATH : address, 128);
}

const isOptimized = (url: string | null | undefined): url is string => !!url?.includes("/_next/image");

const resized = (url: string, width: number, quality: number) =>
  url.replace(/&w=\d+/, `&w=${width}`).replace(/&q=\d+/, `&q=${quality}`);

/** A tiny form of an optimized picture, to blur while the real one loads. */
export const previewOf = (url: string | null | undefined) => (isOptimized(url) ? resized(url, 16, 25) : null);

export const atWidth = (url: string | null | undefined, width: number) =>
  isOptimized(url) ? resized(url, width, 80) : url || null;

export const imageUrl = (image: unknown) => optimized(urlOf(image)) || null;
