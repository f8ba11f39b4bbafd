import { meetOpenSource } from "./vocabulary.rules";

test("the source of an opened meet is one of the known ones", () => {
  expect(meetOpenSource("map", "t")).toBe("map");
  expect(meetOpenSource("https://elsewhere.example", "t")).toBe("share");
  expect(meetOpenSource(undefined)).toBe("other");
});
