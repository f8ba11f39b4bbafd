import { countOf, numeric } from "@/lib/read";
import { type MeetRecapItem, RECAP_MAX_CAPTION, RECAP_MAX_PHOTOS, RECAP_MAX_TAGS } from "../recaps.rules";
import { type RecapTagInput, recapPhotos, tagInputOf, tagKey, tagLabel } from "../tags.rules";

export type DraftTag = RecapTagInput & { label: string };

export type RecapDraftPhoto = {
  key: string;
  /** The selected file; null once it is uploaded. */
  asset: { uri: string } | null;
  preview: string;
  url: string | null;
  tags: DraftTag[];
};

export const draftFromRecap = (recap: MeetRecapItem): RecapDraftPhoto[] =>
  recapPhotos(recap).map(({ url, tags }, index) => ({
    key: `posted ${index}`,
    asset: null,
    preview: url,
    url,
    tags: tags.map((tag) => ({ ...tagInputOf(tag), label: tagLabel(tag) })),
  }));

/** Reads the route parameter with the number of photos that the member has already posted for the night. */
export const readHave = (param: unknown) => Math.min(countOf(numeric(param)), RECAP_MAX_PHOTOS);

export const canAddTag = (tags: readonly DraftTag[], tag: RecapTagInput) =>
  tags.length < RECAP_MAX_TAGS && !tags.some((held) => tagKey(held) === tagKey(tag));

export function draftProblem(photos: readonly RecapDraftPhoto[], caption: string, isEdit: boolean) {
  if (!photos.length) return isEdit ? "Keep at least one photo, or delete the post." : "Add at least one photo.";
  return caption.length > RECAP_MAX_CAPTION ? `Captions are at most ${RECAP_MAX_CAPTION} characters.` : "";
}

export const postedWords = ({ appended, newlyVerified }: { appended: boolean; newlyVerified: boolean }) =>
  `${appended ? "Added to your photos from that night" : "Your photos are up"}${newlyVerified ? " · Attendance verified" : ""}`;
