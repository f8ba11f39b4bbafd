import type { Hono } from "hono";
import { Hono as App } from "hono";
import { settings } from "../settings";

const DEFAULTS: Record<string, string> = {
  "/default/profilePicture/ZVDefaultBlack.png": "default-face.png",
  "/default/profilePicture/ZVDefaultWhite.png": "default-face-light.png",
  "/default/profileBanner/ZVDefaultBannerBlack.png": "default-banner.png",
  "/default/meetPlaceholder.png": "default-meet.png",
  "/badges/signature/many-keys.png": "signature-many-keys.png",
};

/** The path at which the services have the picture with this address. Null for pictures of other hosts. */
function placeOf(address: string, requestUrl: string) {
  if (!URL.canParse(address, requestUrl)) return null;
  const { hostname, pathname } = new URL(address, requestUrl);
  if (DEFAULTS[pathname]) return `/services/pictures/${DEFAULTS[pathname]}`;
  const own = hostname === new URL(requestUrl).hostname;
  if (own && /^\/services\/(pictures|uploads)\/[^/]+$/.test(pathname)) return pathname;
  const stored = settings.imageBuckets.some((bucket: string) => hostname === `${bucket}.s3.amazonaws.com`);
  return stored ? `/services/pictures/${pathname.split("/").at(-1)}` : null;
}

/** Stands in for the web site: its default pictures, and its image optimizer, which here doesn't resize. */
export const site = (services: Hono) =>
  new App()
    .on("GET", ["/default/*", "/badges/*"], (c) => {
      const place = placeOf(c.req.path, c.req.url);
      return place ? services.request(place) : c.notFound();
    })
    .get("/_next/image", (c) => {
      const place = placeOf(c.req.query("url") ?? "", c.req.url);
      return place ? services.request(place) : c.text('"url" parameter is not allowed', 400);
    });
