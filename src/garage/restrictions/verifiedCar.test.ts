import { verifiedCarLine } from "./verifiedCar.rules";

test.each([
  [{ mods: ["Coilovers", "Exhaust"], modCount: 5 }, "Coilovers, Exhaust +3 more"],
  [{ mods: [], modLevel: 0 }, "Mod level 0"],
  [{}, "From their garage"],
])("the reviewer's line for the car %j", (car, line) => expect(verifiedCarLine(car)).toBe(line));
