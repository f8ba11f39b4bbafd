import { mixColor } from "./mixColor.rules";

test("colours that can't be parsed aren't mixed", () => {
  expect([mixColor("red", "#fff", 0.49), mixColor("red", "#fff", 0.5)]).toEqual(["red", "#fff"]);
});
