import { rowsFor } from "./results.rules";

test("the top tab lists parts between forums and shops, and asks guests to sign in to see people", () => {
  const group = (kind: string) => ({ items: [{ kind, id: "1" }], nextCursor: null });
  const people = { items: [], nextCursor: null, signInRequired: true as const };
  const rows = rowsFor(
    "top",
    { groups: { shops: group("shop"), threads: group("thread"), people }, parts: [{ id: "1" }] },
    [],
  );
  expect(rows.map(({ key }) => key).join(" ")).toBe("h:people signin h:threads thread:1 h:parts part:1 h:shops shop:1");
  expect(rows[0]).toMatchObject({ tab: null });
});
