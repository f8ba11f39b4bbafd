import { cardMixText } from "./classMix.rules";

const cars = (id: string, n: number) => ({ id, short: id, n });

test.each([
  [[cars("commuter", 9), cars("a", 2), cars("x", 0), cars("b", 1), cars("c", 1)], "2 A · 1 B"],
  [[cars("commuter", 3)], "3 COMMUTER"],
  [[cars("a", 2), { n: 4 }], ""],
])("a card shows the classes %j as %p", (counts, line) => {
  expect(cardMixText({ classMix: { counts } })).toBe(line);
});
