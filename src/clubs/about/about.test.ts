import { clubRulesOf } from "../clubs.rules";
import { clubPlaceLine, welcomesEveryCar } from "./about.rules";

test("the about page accepts rules in both stored formats, and doesn't repeat the region", () => {
  expect(clubRulesOf({ requirements: { other: " a \r\n\r\nb" } })).toEqual(["a", "b"]);
  expect(clubRulesOf({ requirements: [1, " b"] })).toEqual(["1", "b"]);
  expect(clubPlaceLine({ regionCity: "Guelph", regionState: "Ontario", region: "ontario" })).toBe("Guelph, Ontario");
  expect(welcomesEveryCar({ vehicleEligibility: ["JDM", "Any car"] })).toBe(true);
  expect(welcomesEveryCar({ vehicleRestriction: { rules: [{ make: "Saab" }] } })).toBe(false);
});
