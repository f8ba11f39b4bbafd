import { ImageManipulator, SaveFormat } from "expo-image-manipulator";
import * as ImagePicker from "expo-image-picker";

export type Picked = { uri: string; width: number; height: number; type?: string; exif?: Record<string, unknown> };

const toPicked = ({ uri, width, height, mimeType, exif }: ImagePicker.ImagePickerAsset): Picked => ({
  uri,
  width,
  height,
  type: mimeType,
  exif: exif ?? undefined,
});

/** Photos from the library, in the order they were chosen; none when the member backed out. */
export async function pickPhotos({ limit = 1, quality = 1 } = {}) {
  const { assets } = await ImagePicker.launchImageLibraryAsync({
    mediaTypes: ["images"],
    allowsMultipleSelection: limit > 1,
    selectionLimit: limit,
    orderedSelection: limit > 1,
    exif: true,
    quality,
  });
  return (assets ?? []).map(toPicked);
}

/** A new photo, null when the member backed out or the app may not use the camera. */
export async function takePhoto({ quality = 1 } = {}) {
  if (!(await ImagePicker.requestCameraPermissionsAsync()).granted) return null;
  const { assets } = await ImagePicker.launchCameraAsync({ mediaTypes: ["images"], exif: true, quality });
  return assets?.[0] ? toPicked(assets[0]) : null;
}

export type Crop = { originX: number; originY: number; width: number; height: number };

/** A JPEG copy, upright, cut and made smaller as asked. */
export async function toJpeg(
  uri: string,
  {
    width,
    height,
    crop,
    quality = 0.8,
    base64 = false,
  }: {
    width?: number;
    height?: number;
    crop?: Crop;
    quality?: number;
    base64?: boolean;
  } = {},
) {
  const work = ImageManipulator.manipulate(uri);
  if (crop) work.crop(crop);
  if (width || height) work.resize({ width, height });
  return (await work.renderAsync()).saveAsync({ format: SaveFormat.JPEG, compress: quality, base64 });
}
