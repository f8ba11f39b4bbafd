import { chatPhotoResize } from "@/chat/photoSize.rules";
import { buildExifApp1, captureDateFromPickerExif, insertExifApp1 } from "@/ui/photos/exif.rules";
import { readBytes, writeBytes } from "./localFile";
import { type PickedPhoto, toJpeg } from "./photos";

export type { PickedPhoto };

export type UploadablePhoto = { uri: string; contentType: "image/gif" | "image/jpeg"; fileName: string };

type Options = {
  /** When false, a GIF is converted to a still picture. */
  allowGif?: boolean;
  /** Writes the capture date into the new file. */
  keepCaptureDate?: boolean;
};

export const uploadPlan = ({ mimeType }: PickedPhoto, { allowGif = true }: Options = {}) =>
  allowGif && mimeType?.toLowerCase() === "image/gif" ? "gif-passthrough" : "jpeg";

async function withCaptureDate(uri: string, exif: unknown) {
  const segment = buildExifApp1(captureDateFromPickerExif(exif));
  if (!segment) return uri;
  try {
    return writeBytes(uri, insertExifApp1(await readBytes(uri), segment));
  } catch {
    return uri; // a photo without its date is better than none
  }
}

/** Converts a picked photo to a file that the services accept. */
export async function toUploadablePhoto(
  photo: PickedPhoto,
  baseName = "photo",
  options: Options = {},
): Promise<UploadablePhoto> {
  const name = (photo.fileName || baseName).replace(/\.[a-z0-9]+$/i, "");
  if (uploadPlan(photo, options) === "gif-passthrough") {
    return { uri: photo.uri, contentType: "image/gif", fileName: `${name}.gif` };
  }
  const { uri } = await toJpeg(photo.uri, { ...chatPhotoResize(photo.width, photo.height), quality: 0.8 });
  return {
    uri: options.keepCaptureDate ? await withCaptureDate(uri, photo.exif) : uri,
    contentType: "image/jpeg",
    fileName: `${name}.jpg`,
  };
}
