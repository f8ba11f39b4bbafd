import { parseJson, record, text } from "@/lib/read";
import { type ForumSubject, initialSubject, subjectFromVehicle } from "../forums/forums.rules";
import { normalizeVisibility, type PostVisibility } from "../visibility/visibility.rules";
import { type Destination, destinationOf } from "./newPost.rules";

/** What a composer holds. That of a shop has only words and photos. */
export type PostDraft = {
  words: string;
  /** Those that are uploaded. */
  photos: string[];
  title?: string;
  destination?: Destination;
  subject?: ForumSubject;
  visibility?: PostVisibility;
  spot?: { id: string; name: string } | null;
  buildId?: string;
};

/** Choices alone aren't worth keeping. */
export const encodeDraft = (draft: PostDraft) =>
  draft.words.trim() || draft.title?.trim() || draft.photos.length > 0 ? JSON.stringify(draft) : "";

/** Another version of the app may have kept it. */
export function decodeDraft(kept: string): PostDraft {
  const { words, photos, title, destination, visibility, buildId, ...rest } = record(parseJson(kept));
  const [subject, spot] = [record(rest.subject), record(rest.spot)];
  return {
    words: text(words),
    photos: Array.isArray(photos) ? photos.filter((url) => typeof url === "string") : [],
    title: text(title),
    destination: destinationOf(destination),
    subject: subject.vehicleId ? subjectFromVehicle({ ...subject, id: subject.vehicleId }) : initialSubject(subject),
    visibility: normalizeVisibility(visibility),
    spot: text(spot.id) ? { id: text(spot.id), name: text(spot.name) } : null,
    buildId: text(buildId) || undefined,
  };
}
