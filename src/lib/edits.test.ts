import { createEdits } from "./edits";

const LOADED = { name: "Lot", date: "1 May", time: "19:00", hidden: false, tags: ["jdm", "euro"] };
type Form = typeof LOADED;

test.each<[string, Partial<Form>, Partial<Form>, Partial<Form>]>([
  ["another field", { name: "Late Lot" }, { hidden: true }, { name: "Late Lot", hidden: true }],
  ["the same field", { name: "Late Lot" }, { name: "Big Lot" }, { name: "Late Lot" }],
  ["a field that belongs to it", { date: "2 May" }, { time: "20:00" }, { date: "2 May" }],
  [
    "the same list",
    { tags: ["euro", "bikes"] },
    { tags: ["jdm", "euro", "trucks"] },
    { tags: ["euro", "trucks", "bikes"] },
  ],
])("a change in the form and one elsewhere to %s", (_, typed, elsewhere, saved) => {
  const merge = createEdits(LOADED, [["date", "time"]]);
  expect(merge({ ...LOADED, ...typed }, { ...LOADED, ...elsewhere })).toEqual({ ...LOADED, ...saved });
});

test("a list that only the form has changed keeps its order, and an item that is in it twice", () => {
  const typed = { ...LOADED, tags: ["euro", "jdm", "jdm"] };
  expect(createEdits(LOADED)(typed, { ...LOADED, hidden: true })).toEqual({ ...typed, hidden: true });
});

test("a value is changed back after a save whose response was lost", () => {
  const merge = createEdits(LOADED);
  const stored = merge({ ...LOADED, hidden: true, tags: ["jdm"] }, LOADED);
  expect(stored).toMatchObject({ hidden: true, tags: ["jdm"] });
  expect(merge(LOADED, stored)).toEqual({ ...LOADED, tags: ["jdm", "euro"] });
});
