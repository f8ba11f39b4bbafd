import { menuLeft, menuRows } from "./menu.rules";

test("Edit and Delete count down and leave the menu, which stays inside the window", () => {
  const labels = (now: number) => menuRows(["edit", "copy", "deleteOwn"], 60_000, now).map(({ label }) => label);
  expect(labels(59_001)).toEqual(["Edit · 1s left", "Copy", "Delete · 1s left"]);
  expect(labels(60_000)).toEqual(["Copy"]);
  expect([menuLeft(300, 390), menuLeft(2, 390), menuLeft(undefined, 390)]).toEqual([142, 12, 12]);
});
