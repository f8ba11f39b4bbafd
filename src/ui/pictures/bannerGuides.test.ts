import { bannerGuides } from "./bannerGuides.rules";

const middle = { x: 50, y: 50, zoom: 1 };

test("banner guides cover every layout", () => {
  const wide = bannerGuides(3, middle);
  expect(wide).toMatchObject({ frameId: "web-desktop", frameAspect: 3.2 });
  expect(wide.outlines).toEqual([
    {
      ids: ["app", "web-mobile"],
      label: "App + Phone browser",
      rect: { left: 0.0667, top: 0, width: 0.8667, height: 1 },
    },
  ]);
  expect(wide.safe).toEqual({ left: 0.0676, top: 0, width: 0.8647, height: 1 });
  expect(wide.layouts[0]?.covers).toEqual([{ kind: "band", rect: { left: 0, top: 0.8145, width: 1, height: 0.1855 } }]);

  const tall = bannerGuides(1.5, middle);
  expect([tall.outlines, tall.safe]).toEqual([[], { left: 0, top: 0, width: 1, height: 1 }]);
  expect(bannerGuides(0, middle)).toEqual(bannerGuides(3.2, middle));
});
