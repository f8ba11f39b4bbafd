import { buildId } from "@backend/world/garage/garage";
import { specRows, tabLabel } from "./buildPage.rules";

const id = buildId("vanilla");

test("a private mileage is shown to the owner only", () => {
  const build = { id, status: "ON_HOLD", mileage: 1500, mileagePrivate: "true", totalInvested: 1500.6 };
  const lines = (mine: boolean) => specRows(build, [], mine).map(({ label, value }) => `${label}: ${value}`);
  expect(lines(true)).toEqual(["Status: on hold", "Mileage (only you): 1,500 km", "Invested: $1,501"]);
  expect(lines(false)).toEqual(["Status: on hold", "Invested: $1,501"]);
});

test("a tab shows its count unless it is 0", () => {
  const label = (tab: "build" | "general" | "mods") =>
    tabLabel(tab, { id, modifications: [{}, {}] }, { build: 3, general: 0, photos: 2 });
  expect([label("build"), label("general"), label("mods")]).toEqual([
    "Build Updates (3)",
    "General Updates",
    "Mods (2)",
  ]);
});
