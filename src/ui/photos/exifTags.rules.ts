const ASCII = 2;
const LONG = 4;
const RATIONAL = 5;
const EXIF_POINTER = 0x8769;
const GPS_POINTER = 0x8825;

const TIME_TAGS = { 306: "DateTime", 36867: "DateTimeOriginal", 36881: "OffsetTimeOriginal" };
const GPS_TAGS = { 1: "GPSLatitudeRef", 2: "GPSLatitude", 3: "GPSLongitudeRef", 4: "GPSLongitude" };

/** The TIFF data in a JPEG's EXIF segment. */
function tiffOf(jpeg: DataView) {
  if (jpeg.getUint16(0) !== 0xffd8) return null;
  for (let at = 2; jpeg.getUint8(at) === 0xff; at += 2 + jpeg.getUint16(at + 2)) {
    const isExif = jpeg.getUint8(at + 1) === 0xe1 && jpeg.getUint32(at + 4) === 0x45786966;
    if (isExif) return new DataView(jpeg.buffer, jpeg.byteOffset + at + 10, jpeg.getUint16(at + 2) - 8);
  }
  return null;
}

function readDirectory(tiff: DataView, start: number, little: boolean) {
  const long = (at: number) => tiff.getUint32(at, little);
  const fraction = (at: number) => long(at) / long(at + 4);
  const values = new Map<number, string | number>();
  for (let n = 0; n < tiff.getUint16(start, little); n++) {
    const entry = start + 2 + 12 * n;
    const tag = tiff.getUint16(entry, little);
    const type = tiff.getUint16(entry + 2, little);
    const count = long(entry + 4);
    const value = long(entry + 8);
    if (type === LONG) values.set(tag, value);
    // A position has three fractions: degrees, minutes and seconds.
    if (type === RATIONAL && count === 3)
      values.set(tag, fraction(value) + fraction(value + 8) / 60 + fraction(value + 16) / 3600);
    if (type === ASCII && count <= 32) {
      const from = count <= 4 ? entry + 8 : value;
      const codes = Array.from({ length: count }, (_, at) => tiff.getUint8(from + at));
      values.set(tag, String.fromCharCode(...codes.filter(Boolean)));
    }
  }
  return values;
}

/**
 * Reads a JPEG's capture time and position, under the names that the phones' photo pickers use. Null when there are
 * none or the data is damaged.
 */
export function readExifTags(jpeg: Uint8Array) {
  try {
    const tiff = tiffOf(new DataView(jpeg.buffer, jpeg.byteOffset, jpeg.byteLength));
    if (!tiff) return null;
    const little = tiff.getUint16(0) === 0x4949;
    const directory = (start: unknown) =>
      typeof start === "number" ? readDirectory(tiff, start, little) : new Map<number, string | number>();
    const named = (values: Map<number, string | number>, names: Record<number, string>) =>
      [...values].flatMap(([tag, value]) => (names[tag] ? [[names[tag], value] as const] : []));
    const main = directory(tiff.getUint32(4, little));
    return Object.fromEntries([
      ...named(main, TIME_TAGS),
      ...named(directory(main.get(EXIF_POINTER)), TIME_TAGS),
      ...named(directory(main.get(GPS_POINTER)), GPS_TAGS),
    ]);
  } catch {
    return null; // an offset points outside the file
  }
}
