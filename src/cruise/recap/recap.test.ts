import type { TripSummary } from "@/cruise/trips/trip.rules";
import { companyLine, recapPost } from "./recap.rules";

const drive = { distanceKm: 3, durationMs: 3_580_000, withDrivers: [], startedAt: new Date(2020, 5, 13, 12).getTime() };
const post = (more: Partial<TripSummary>) => recapPost({ ...drive, ...more } as TripSummary);

test.each([
  [{ routeName: "Loop", lobbyName: "Night" }, "Loop"],
  [{ lobbyName: "Night" }, "Night run"],
  [{}, "Saturday, Jun 13, 2020 drive"],
])("a drive with %j is titled %s", (names, title) => expect(post(names).prefillTitle).toBe(title));

test("a post names four drivers, and only the card counts the others", () => {
  const withDrivers = [..."abcdef"];
  expect(companyLine(withDrivers)).toBe("With a, b, c, d +2");
  expect(post({ withDrivers }).prefillBody).toBe("3.0 km in 1h 0m with a, b, c, d.");
  expect(post({}).prefillBody).toBe("3.0 km in 1h 0m.");
});
