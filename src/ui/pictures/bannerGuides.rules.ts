import { type Rect, visibleRegion } from "./framing.rules";

type Cover =
  { kind: "band"; top: number; height: number } | { kind: "circle"; centreX: number; centreY: number; radius: number };

type BannerLayout = { id: string; label: string; width: number; height: number; covers: Cover[] };

/** The sizes in which profile banners are shown, and what covers them there. */
export const BANNER_LAYOUTS: readonly BannerLayout[] = [
  { id: "web-desktop", label: "Computer", width: 1104, height: 345, covers: [{ kind: "band", top: 281, height: 64 }] },
  {
    id: "app",
    label: "App",
    width: 390,
    height: 150,
    covers: [{ kind: "circle", centreX: 57, centreY: 157, radius: 39 }],
  },
  {
    id: "web-mobile",
    label: "Phone browser",
    width: 358,
    height: 138,
    covers: [{ kind: "band", top: 74, height: 64 }],
  },
];

const round = (value: number) => Math.round(value * 10_000) / 10_000 || 0;

const mapRect = ({ left, top, width, height }: Rect, map: (value: number) => number): Rect => ({
  left: map(left),
  top: map(top),
  width: map(width),
  height: map(height),
});

/** `rect` relative to `frame`, as fractions of the frame. */
const within = (rect: Rect, frame: Rect): Rect => ({
  left: (rect.left - frame.left) / frame.width,
  top: (rect.top - frame.top) / frame.height,
  width: rect.width / frame.width,
  height: rect.height / frame.height,
});

function common(rects: Rect[]): Rect {
  const left = Math.max(0, ...rects.map((rect) => rect.left));
  const top = Math.max(0, ...rects.map((rect) => rect.top));
  const right = Math.min(1, ...rects.map((rect) => rect.left + rect.width));
  const bottom = Math.min(1, ...rects.map((rect) => rect.top + rect.height));
  return mapRect({ left, top, width: Math.max(0, right - left), height: Math.max(0, bottom - top) }, round);
}

function coverBox(cover: Cover, layout: BannerLayout): Rect {
  if (cover.kind === "band") {
    return { left: 0, top: cover.top / layout.height, width: 1, height: cover.height / layout.height };
  }
  return {
    left: (cover.centreX - cover.radius) / layout.width,
    top: (cover.centreY - cover.radius) / layout.height,
    width: (2 * cover.radius) / layout.width,
    height: (2 * cover.radius) / layout.height,
  };
}

const alike = (a: Rect, b: Rect) =>
  [a.left - b.left, a.top - b.top, a.width - b.width, a.height - b.height].every((gap) => Math.abs(gap) < 0.005);

const fills = ({ left, top, width, height }: Rect) => left <= 0 && top <= 0 && width >= 1 && height >= 1;

/** The visible and covered parts of a banner in each layout, relative to the widest one. */
export function bannerGuides(pictureAspect: number, framing: unknown, layouts = BANNER_LAYOUTS) {
  const aspectOf = ({ width, height }: BannerLayout) => width / height;
  const widest = layouts.reduce((best, layout) => (aspectOf(layout) > aspectOf(best) ? layout : best));
  const aspect = pictureAspect > 0 ? pictureAspect : aspectOf(widest);
  const frame = visibleRegion(aspectOf(widest), aspect, framing);

  const shown = layouts.map((layout) => {
    const region = visibleRegion(aspectOf(layout), aspect, framing);
    const covers = layout.covers.map((cover) => {
      const box = coverBox(cover, layout);
      const inPicture = {
        left: region.left + box.left * region.width,
        top: region.top + box.top * region.height,
        width: box.width * region.width,
        height: box.height * region.height,
      };
      return { kind: cover.kind, rect: mapRect(within(inPicture, frame), round) };
    });
    return { id: layout.id, label: layout.label, rect: common([within(region, frame)]), covers };
  });

  const outlines: { ids: string[]; label: string; rect: Rect }[] = [];
  for (const { id, label, rect } of shown) {
    if (id === widest.id || fills(rect)) continue;
    const twin = outlines.find((outline) => alike(outline.rect, rect));
    if (twin) {
      twin.ids.push(id);
      twin.label += ` + ${label}`;
    } else {
      outlines.push({ ids: [id], label, rect });
    }
  }
  return {
    frameAspect: round(aspectOf(widest)),
    frameId: widest.id,
    layouts: shown,
    outlines,
    safe: common(shown.map(({ rect }) => rect)),
  };
}
