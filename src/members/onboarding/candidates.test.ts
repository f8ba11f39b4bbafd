import { authorsOf } from "./candidates.rules";

test("recent authors are listed once each, without the viewer, under the best name available", () => {
  const authors = [
    { id: "a", username: "ana" },
    { id: "me" },
    {},
    { id: "a" },
    { id: "b", displayName: "", name: "Bo" },
  ];
  const posts = [...authors, { id: "c" }, ...Array.from({ length: 20 }, (_, n) => ({ id: `${n}` }))];
  const found = authorsOf(
    posts.map((author, n) => ({ id: `${n}`, author })),
    "me",
  );
  expect(found).toHaveLength(12);
  expect(found.slice(0, 3).map(({ name }) => name)).toEqual(["ana", "Bo", "Member"]);
});
