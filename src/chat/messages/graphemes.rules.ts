// Clips text by user-perceived characters, so that no emoji or accented letter is split.

// Hermes has no `Intl.Segmenter`.
const segmenter = typeof Intl.Segmenter === "function" ? new Intl.Segmenter() : null;

const CARRIAGE_RETURN = 0x0d;
const LINE_FEED = 0x0a;
const JOINER = 0x200d;

/**
 * Code points that extend the character before them: combining marks, joiners, variation selectors, skin tones and
 * tags.
 */
const EXTENDING = [
  [0x300, 0x36f],
  [0x1ab0, 0x1aff],
  [0x1dc0, 0x1dff],
  [0x200c, 0x200d],
  [0x20d0, 0x20ff],
  [0xfe00, 0xfe0f],
  [0xfe20, 0xfe2f],
  [0x1f3fb, 0x1f3ff],
  [0xe0020, 0xe007f],
  [0xe0100, 0xe01ef],
] as const;

const isControl = (point: number) => point < 0x20 || (point >= 0x7f && point <= 0x9f);
const isFlagHalf = (point: number) => point >= 0x1f1e6 && point <= 0x1f1ff;

function joins(previous: number, point: number, flagHalves: number) {
  if (previous === CARRIAGE_RETURN && point === LINE_FEED) return true;
  if (isControl(previous) || isControl(point)) return false;
  if (previous === JOINER || EXTENDING.some(([from, to]) => point >= from && point <= to)) return true;
  return isFlagHalf(previous) && isFlagHalf(point) && flagHalves === 1;
}

export function graphemesWithoutSegmenter(text: string, limit = Number.POSITIVE_INFINITY) {
  const clusters: string[] = [];
  let [cluster, previous, flagHalves] = ["", 0, 0];
  for (const character of text) {
    const point = character.codePointAt(0) ?? 0;
    if (cluster && !joins(previous, point, flagHalves)) {
      if (clusters.push(cluster) >= limit) return clusters;
      [cluster, flagHalves] = ["", 0];
    }
    cluster += character;
    previous = point;
    if (isFlagHalf(point)) flagHalves++;
  }
  return cluster && clusters.length < limit ? [...clusters, cluster] : clusters;
}

function firstGraphemes(text: string, limit: number) {
  if (!segmenter) return graphemesWithoutSegmenter(text, limit);
  const clusters: string[] = [];
  for (const { segment } of segmenter.segment(text)) if (clusters.push(segment) >= limit) break;
  return clusters;
}

/** At most `max` graphemes, the ellipsis included. */
export function clipGraphemes(value: unknown, max: number) {
  if (max <= 0) return "";
  const text = String(value ?? "");
  const clusters = firstGraphemes(text, max + 1);
  return clusters.length <= max ? text : `${clusters.slice(0, max - 1).join("")}…`;
}
