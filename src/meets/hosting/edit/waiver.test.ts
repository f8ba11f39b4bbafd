import { waiverPatch } from "./waiver.rules";

test("white space doesn't count as a change to a waiver's text", () => {
  const meet = { waiverRequired: true, waiverText: "At my own risk" };
  expect(waiverPatch(meet, { on: true, text: " At my\nown  risk" })).toEqual({ patch: {} });
  expect(waiverPatch(meet, { on: false, text: "" })).toEqual({ patch: { waiverRequired: false, waiverText: null } });
});
