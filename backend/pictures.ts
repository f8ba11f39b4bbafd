import type { Picture } from "./world/world";

/** The URL of a picture, on the host under which the client reached this service. */
export function pictureUrl(picture: Picture | undefined, requestUrl: string) {
  if (!picture) return undefined;
  const own = picture.match(/\/services\/(pictures|uploads)\/.+/)?.[0];
  if (own) return new URL(own, requestUrl).href;
  return picture.includes("/") ? picture : new URL(`/services/pictures/${picture}`, requestUrl).href;
}
