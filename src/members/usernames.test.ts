import { memberLookup, sameUsername, validateUsername } from "./usernames.rules";

test.each([
  ["  Car_Guy  ", []],
  ["ab-cd", []],
  ["  ", ["required"]],
  ["ab", ["at least 5 characters"]],
  ["zv", ["at least 5 characters", "reserved"]],
  ["ADMIN", ["reserved"]],
  ["._car", ["start or end", "consecutive"]],
  ["car..guy", ["consecutive"]],
  ["car guy", ["can only contain"]],
  ["cár_guy", ["can only contain"]],
  ["a".repeat(31), ["no more than 30 characters"]],
])("%p breaks the rules %j", (name, rules) => {
  const { valid, value, errors } = validateUsername(name);
  expect(errors).toEqual(rules.map((rule) => expect.stringContaining(rule)));
  expect([valid, value]).toEqual([!rules.length, name.trim()]);
});

test("staff may have short names, but no reserved ones", () => {
  expect([validateUsername("ab", true).valid, validateUsername("zv", true).errors.length]).toEqual([true, 1]);
  expect(validateUsername(12)).toEqual({ valid: false, value: "", errors: ["Username is required"] });
});

test("a member page's key is an account id or a username", () => {
  const id = "0B6F6C1E-6A0C-4A53-9B52-6F1D3A0C7F10";
  expect([` ${id} `, "car_guy", " ", undefined].map(memberLookup)).toEqual([
    { by: "id", value: id },
    { by: "username", value: "car_guy" },
    null,
    null,
  ]);
  expect(sameUsername("Car_Guy", "car_guy ")).toBe(true);
});
