import { affiliateCodesIn, productPriceLabel, withoutAffiliateMentions } from "@/market/affiliate/affiliate.rules";
import { normalizeVisibility, visibilityMarkFor } from "../visibility/visibility.rules";
import { journeyChipFor, kindOf, postContext } from "./postKinds.rules";
import { startsRightToLeft } from "./rightToLeft.rules";

const car = { year: 1994, make: "Toyota", model: "Supra" };

test.each([
  [{ contentType: "club_post", clubName: " Night Shift " }, "club", null, "Night Shift"],
  [
    { contentType: "journey", kind: "photos", buildContext: { title: "Dad spec" } },
    "journey",
    "Photos",
    "posted photos of their Dad spec",
  ],
  [{ contentType: "journey", kind: "general" }, "journey", "General Update", "posted an update"],
  [
    { contentType: "journey", updateType: "engine_swap", buildContext: car },
    "journey",
    null,
    "1994 Toyota Supra · Engine Swap",
  ],
  [{ contentType: "forum", vehicle: car }, "forum", null, "in 1994 Toyota Supra"],
  [{ contentType: "forum" }, "forum", null, ""],
  [{ contentType: "constructor" }, "build", null, ""],
])("the kind, chip and context of %j", (fields, kind, chip, context) => {
  const item = { id: "1", ...fields };
  expect([kindOf(item), journeyChipFor(item), postContext(item)]).toEqual([kind, chip, context]);
});

test.each([
  [undefined, "PUBLIC"],
  ["", "PUBLIC"],
  [" Everyone ", "PUBLIC"],
  ["Friends-Only", "FRIENDS"],
  ["followers only", "FRIENDS"],
  ["friends__only", "PRIVATE"],
  ["  ", "PRIVATE"],
  [0, "PRIVATE"],
])("the visibility %j is read as %s", (stored, visibility) => {
  expect(normalizeVisibility(stored)).toBe(visibility);
});

test("only the author sees who may see a post", () => {
  expect([
    visibilityMarkFor("friends", true),
    visibilityMarkFor("friends", false),
    visibilityMarkFor(null, true),
  ]).toEqual(["FRIENDS", null, null]);
});

test("product codes are found in a post's text", () => {
  const text = "These wheels @/affiliate/ab12cd fit. @/affiliate/AB12CD @/affiliate/toolong1";
  expect(affiliateCodesIn(text)).toEqual(["AB12CD"]);
  expect(withoutAffiliateMentions(text)).toBe("These wheels fit. @/affiliate/toolong1");
  expect([0, 12.5, 1234.999, 1_000_000, -1].map(productPriceLabel)).toEqual([
    "$0",
    "$12.50",
    "$1,235",
    "$1,000,000",
    null,
  ]);
});

test("a text's first letter sets its direction", () => {
  expect([startsRightToLeft("🚗 2024 سيارتي new"), startsRightToLeft("My سيارتي"), startsRightToLeft("!")]).toEqual([
    true,
    false,
    false,
  ]);
});
