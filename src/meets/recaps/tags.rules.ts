import { uniqueBy } from "@/lib/lists";
import { list, type Raw, record, text } from "@/lib/read";
import { imageUrl } from "@/ui/pictures/pictureUrls.rules";
import type { MeetRecapItem } from "./recaps.rules";

export type MemberTag = { kind: "member"; userId: string; username: string; name: string };
export type CarTag = { kind: "car"; ownerId: string; vehicleId: string; label: string; carHidden: boolean };
/** A kind of tag that this version doesn't know. It is shown, but can't be opened. */
type OtherTag = Omit<CarTag, "kind"> & { kind: "other" };
export type RecapTag = MemberTag | CarTag | OtherTag;

export type RecapTagInput = { kind: "member"; userId: string } | { kind: "car"; ownerId: string; vehicleId: string };
export type RecapPhotoInput = { url: string; tags: RecapTagInput[] };

const readTag = (tag: Raw): RecapTag =>
  tag.kind === "member"
    ? { kind: "member", userId: text(tag.userId), username: text(tag.username), name: text(tag.name) }
    : {
        kind: tag.kind === "car" ? "car" : "other",
        ownerId: text(tag.ownerId),
        vehicleId: text(tag.vehicleId),
        label: text(tag.label),
        carHidden: tag.carHidden === true,
      };

/** All photos at their original indexes, including those without a URL. */
export const recapPhotos = ({ photos }: Pick<MeetRecapItem, "photos">) =>
  photos.map(record).map(({ url, tags }) => ({ url: text(url), tags: list(tags, readTag) }));

export function tagLabel(tag: RecapTag) {
  if (tag.kind !== "member") return tag.label || "Car";
  return tag.username ? `@${tag.username}` : tag.name;
}

export const tagInputOf = (tag: RecapTag | RecapTagInput): RecapTagInput =>
  tag.kind === "member"
    ? { kind: "member", userId: tag.userId }
    : { kind: "car", ownerId: tag.ownerId, vehicleId: tag.vehicleId };

export const tagKey = (tag: RecapTag | RecapTagInput) =>
  tag.kind === "member" ? `m:${tag.userId}` : `c:${tag.ownerId}~${tag.vehicleId}`;

export const allRecapTags = (recap: Pick<MeetRecapItem, "photos">) =>
  uniqueBy(
    recapPhotos(recap).flatMap(({ tags }) => tags),
    tagKey,
  );

/** The photos that can be displayed, with their tags at the same indexes. */
export function recapViewerPhotos(recap: Pick<MeetRecapItem, "photos">) {
  const shown = recapPhotos(recap).flatMap(({ url, tags }) => {
    const image = imageUrl(url);
    return image ? [{ image, tags }] : [];
  });
  return { images: shown.map(({ image }) => image), tags: shown.map(({ tags }) => tags) };
}
