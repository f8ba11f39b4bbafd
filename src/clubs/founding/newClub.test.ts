import { BLANK_CLUB, newClubBody } from "./newClub.rules";

test("the new-club form reports its first problem, then builds the request body", () => {
  const form = { ...BLANK_CLUB, name: " Kei ", description: "x".repeat(19), rules: "One\n\n  Two " };
  const homeBase = { city: "Guelph", region: null, country: null, lat: 1, lng: 2 };
  const placed = { ...form, reach: { ...form.reach, homeBase } };
  expect([BLANK_CLUB, form, placed].map((one) => newClubBody(one).error?.slice(0, 8))).toEqual([
    "Give the",
    "Pick the",
    "Say a bi",
  ]);
  const description = "x".repeat(20);
  const common = { name: "Kei", description, requirements: ["One", "Two"] };
  expect(newClubBody({ ...placed, description }).body).toEqual({
    ...common,
    region: "Guelph",
    regionCity: "Guelph",
    scope: "local",
    radiusKm: 100,
    homeBase,
  });
  expect(newClubBody({ ...placed, description, reach: { ...placed.reach, scope: "global" } }).body).toEqual({
    ...common,
    region: "Global",
    scope: "global",
  });
});
