import type { ImagePickerAsset } from "expo-image-picker";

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

/** Asks where needed whether the app may see the library. */
export const photoAccess = async () => (await (await picker()).requestMediaLibraryPermissionsAsync()).granted;

/** Photos from the library, in the order they were chosen; none when the member backed out. */
export async function pickPhotos({ limit = 1, quality = 1, exif = false } = {}) {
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
