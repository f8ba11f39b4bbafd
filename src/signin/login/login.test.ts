import { parseReason, prefilledEmail } from "./login.rules";

test("invalid parameters of a link are ignored", () => {
  expect([["rsvp", "like"], "RSVP", "constructor", "", undefined].map(parseReason)).toEqual([
    "rsvp",
    null,
    null,
    null,
    null,
  ]);
  expect([" a@b.ca ", "marit", ["a@b.ca"]].map(prefilledEmail)).toEqual(["a@b.ca", "", ""]);
});
