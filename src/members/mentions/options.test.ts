import { memberOptions, shopOptions } from "./options.rules";

test("only members and shops with a page to link to are suggested, five at most", () => {
  const members = [
    { id: "1" },
    { id: 2, username: "northern.meets", profileKind: "organizer" },
    ...Array.from({ length: 6 }, (_, n) => ({ id: `m${n}`, username: `m${n}`, displayName: `Member ${n}` })),
  ];
  const [organizer, ...others] = memberOptions(members);
  expect(organizer).toMatchObject({ subtitle: "@northern.meets · Organizer", mention: { id: "2", verified: false } });
  expect(others.map(({ title }) => title)).toEqual(["Member 0", "Member 1", "Member 2", "Member 3"]);

  const shops = shopOptions([
    { id: "a", businessName: "&&&", slug: null },
    { id: "b", businessName: "Café Motors & Co.", city: "Hamilton", province: "", verified: true },
    { id: "c", businessName: "車", slug: "kuruma" },
  ]);
  expect(shops.map(({ token, subtitle }) => [token, subtitle])).toEqual([
    ["CafeMotorsCo", "Hamilton"],
    ["kuruma", "Shop"],
  ]);
});
