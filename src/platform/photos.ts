import type { ImagePickerAsset } from "expo-image-picker";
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

const toPicked = ({ uri, mimeType, width, height, fileName, exif }: ImagePickerAsset): PickedPhoto => ({
  uri,
  mimeType,
  width,
  height,
  fileName,
  exif: exif ?? null,
});

/** Asks where needed whether the app may see the library. A failure to ask is no refusal: `pickPhotos` tells of it. */
export const photoAccess = () =>
  picker()
    .then(async ({ requestMediaLibraryPermissionsAsync }) => (await requestMediaLibraryPermissionsAsync()).granted)
    .catch(() => true);

/**
 * Photos from the library, in the order they were chosen; none when the member backed out. Never fails: when the
 * picker's code can't be loaded, or a photo can't be read, the member is told here.
 */
export async function pickPhotos({ limit = 1, quality = 1, exif = false } = {}) {
  try {
    const { launchImageLibraryAsync } = await picker();
    const { assets } = await launchImageLibraryAsync({
      mediaTypes: ["images"],
      allowsMultipleSelection: limit > 1,
      selectionLimit: limit,
      orderedSelection: limit > 1,
      exif,
      quality,
    });
    return (assets ?? []).map(toPicked);
  } catch {
    void ask("Couldn't get that photo", "Check your connection and try again, or pick another one.");
    return [];
  }
}

type Crop = { originX: number; originY: number; width: number; height: number };
type Changes = { width?: number; height?: number; crop?: Crop; quality?: number; base64?: boolean };

/** A JPEG copy, upright, cut and made smaller as asked. */
export async function toJpeg(uri: string, { width, height, crop, quality = 0.8, base64 = false }: Changes = {}) {
  const { ImageManipulator, SaveFormat } = await manipulator();
  const work = ImageManipulator.manipulate(uri);
  if (crop) work.crop(crop);
  if (width || height) work.resize({ width, height });
  return (await work.renderAsync()).saveAsync({ format: SaveFormat.JPEG, compress: quality, base64 });
}
