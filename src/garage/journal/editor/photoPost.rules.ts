import { cutText } from "@/lib/text";
import { newImages } from "./journalPayload.rules";

export function photoPostProblem(buildId: string, photos: readonly { status: string }[]) {
  if (!buildId) return "Open this from a build.";
  if (photos.some(({ status }) => status === "failed")) return "A photo didn’t upload — tap it to retry, or remove it.";
  if (photos.some(({ status }) => status === "uploading")) return "Photos are still uploading — a second.";
  return photos.length > 0 ? "" : "Add at least one photo.";
}

/** The caption's first line is the entry's title. */
export function photoPostFields(caption: string, urls: string[]) {
  const content = caption.trim();
  const title = cutText(content.split(/[\r\n]/)[0] ?? "", 80) || "Photos";
  return {
    kind: "photos" as const,
    updateType: "PHOTOS",
    title,
    content,
    images: newImages(urls.map((url) => ({ url }))),
  };
}
