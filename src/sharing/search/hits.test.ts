import { routeFor, rowLineFor } from "./hits.rules";

test.each([
  [{ kind: "post", build: { title: "Cobalt" }, owner: { displayName: "Marit" } }, "Cobalt · Marit"],
  [
    { kind: "shop", category: " WRAP", verified: true, location: "Guelph" },
    "Wraps · Verified shop · Guelph · Unclaimed",
  ],
  [{ kind: "shop", category: "Other", claimed: true }, null],
  [{ kind: "meet", date: "2021-01-01", location: "Guelph" }, "Fri, Jan 1, 2021 · Guelph"],
  [{ kind: "meet", date: "2021-1-1", location: { odd: true } }, null],
])("the second line of the result %j", (hit, line) => expect(rowLineFor(hit)).toBe(line));

test("a result without the fields that its page needs has no link", () => {
  const hits = ["person", "car", "build", "constructor"].map((kind) => ({ kind }));
  expect(hits.map(routeFor)).toEqual([null, null, null, null]);
});
