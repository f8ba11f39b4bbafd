import { alertHomeOf, describeMeetAlerts, normalizeMeetAlerts } from "./meetAlerts.rules";

const ONTARIO = { homeLocation: { label: "Ontario", region: "Ontario", precision: "region", lat: 50, lng: -85 } };

test.each([
  [
    { scope: "Radius", radiusKm: "100" },
    { city: "Guelph", coordinates: { lat: 43, lng: -80 } },
    "Meets within 100 km of Guelph",
    false,
  ],
  [{ radiusKm: 30 }, ONTARIO, "Meets within 50 km of your home area", true],
  [{ scope: "province" }, ONTARIO, "Meets anywhere in Ontario", false],
  [{ scope: "province" }, null, "Meets anywhere in your province", true],
  [{ scope: "country" }, { preferences: { country: "U.S.A." } }, "Meets anywhere in the United States", false],
])("meet alerts %j with the home %j read %j", (stored, profile, sentence, needsHome) => {
  expect(describeMeetAlerts(normalizeMeetAlerts(stored), alertHomeOf(profile))).toMatchObject({ sentence, needsHome });
});
