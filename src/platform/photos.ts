import type { ImagePickerAsset } from "expo-image-picker";
import { readExifTags } from "@/ui/photos/exifTags.rules";
import { isAndroid, isIos } from "./device";
import { ask } from "./dialog";

// Few starts of the app lead to a photo: these come with the first one.
const picker = () => import("expo-image-picker");
const manipulator = () => import("expo-image-manipulator");

/** A photo as the library or the camera hands it over. */
export type PickedPhoto = {
  uri: string;
  mimeType?: string | null;
  width?: number | null;
  height?: number | null;
  fileName?: string | null;
  exif?: Record<string, unknown> | null;
};

/** A browser's picker hands over the file instead of its EXIF tags. */
const tagsOfFile = async (file?: File) => (file ? readExifTags(new Uint8Array(await file.arrayBuffer())) : null);

async function toPicked(asset: ImagePickerAsset, withExif: boolean): Promise<PickedPhoto> {
  const { uri, mimeType, width, height, fileName, exif, file } = asset;
  return { uri, mimeType, width, height, fileName, exif: exif ?? (withExif ? await tagsOfFile(file) : null) };
}

/** With `aspect`, a phone offers to crop the photo to it. */
type PickOptions = { limit?: number; quality?: number; exif?: boolean; aspect?: [number, number] };

function pickFailed() {
  void ask("Couldn't get that photo", "Check your connection and try again, or pick another one.");
  return [];
}

/** Asks where needed whether the app may see the library. A failure to ask is no refusal: `pickPhotos` tells of it. */
export const photoAccess = () =>
  picker()
    .then(async ({ requestMediaLibraryPermissionsAsync }) => (await requestMediaLibraryPermissionsAsync()).granted)
    .catch(() => true);

const PICKER_CLOSING_MS = 600;

/** An iPhone hands the photos over before its picker begins to close, and opens no window until it has gone. */
async function afterPicker<T>(answer: Promise<T>) {
  await answer.catch(() => {});
  if (isIos) await new Promise((resolve) => setTimeout(resolve, PICKER_CLOSING_MS));
  return answer;
}

/**
 * Photos from the library, in the order they were chosen; none when the member backed out. Never fails: when the
 * picker's code can't be loaded, or a photo can't be read, the member is told here.
 */
export async function pickPhotos({ limit = 1, quality = 1, exif = false, aspect }: PickOptions = {}) {
  try {
    const { launchImageLibraryAsync } = await picker();
    const answer = launchImageLibraryAsync({
      mediaTypes: ["images"],
      allowsMultipleSelection: limit > 1,
      selectionLimit: limit,
      orderedSelection: limit > 1,
      exif,
      // Below 1, Android writes a moving picture's first frame in its place.
      quality: isAndroid ? 1 : quality,
      ...(aspect && { allowsEditing: true, aspect }),
    });
    const { assets } = await afterPicker(answer);
    return await Promise.all((assets ?? []).map((asset) => toPicked(asset, exif)));
  } catch {
    return pickFailed();
  }
}

/** One photo from the camera, with its EXIF tags; none when the member backed out, "refused" without permission. */
export async function takePhoto({ quality = 1 } = {}): Promise<PickedPhoto[] | "refused"> {
  try {
    const { launchCameraAsync, requestCameraPermissionsAsync } = await picker();
    if (!(await requestCameraPermissionsAsync()).granted) return "refused";
    const { assets } = await afterPicker(launchCameraAsync({ mediaTypes: ["images"], exif: true, quality }));
    return await Promise.all((assets ?? []).map((asset) => toPicked(asset, true)));
  } catch {
    return pickFailed();
  }
}

type Crop = { originX: number; originY: number; width: number; height: number };
type Changes = { width?: number; height?: number; crop?: Crop; quality?: number; base64?: boolean };

async function copyAs(format: "JPEG" | "PNG", uri: string, { width, height, crop, quality, base64 = false }: Changes) {
  const { ImageManipulator, SaveFormat } = await manipulator();
  const work = ImageManipulator.manipulate(uri);
  if (crop) work.crop(crop);
  if (width || height) work.resize({ width, height });
  return (await work.renderAsync()).saveAsync({ format: SaveFormat[format], compress: quality, base64 });
}

/** A JPEG copy, upright, cut and made smaller as asked. */
export const toJpeg = (uri: string, { quality = 0.8, ...changes }: Changes = {}) =>
  copyAs("JPEG", uri, { ...changes, quality });

/** The same without loss, and with its transparency. */
export const toPng = (uri: string, changes: Changes = {}) => copyAs("PNG", uri, { ...changes, quality: 1 });
