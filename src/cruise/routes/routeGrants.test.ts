import { daysOf } from "@/meets/dates/multiDay.rules";
import { routeGrantOf, routeUnlocked, viewerDaysOf } from "./routeGrants.rules";

test("reading a meet's days keeps a session's grant and lock, and the service's viewer days take precedence over the page's", () => {
  const routeGrant = `route1.abc.${"x".repeat(32)}`;
  const sessions = [
    { routeId: "r", routeGrant },
    { routeId: "r", routeGrant, routeLocked: true },
    { routeId: "r", routeGrant: `${routeGrant} ` },
  ];
  const read = daysOf({ days: [{ id: "d", sessions }] })[0]?.sessions ?? [];
  expect(read.map(routeGrantOf)).toEqual([routeGrant, null, null]);
  const access = { session: read[0], dayId: "d", heldDay: true };
  expect(routeUnlocked(access)).toBe(true);
  expect(routeUnlocked({ ...access, viewerDays: viewerDaysOf({ viewerDays: { host: "true", dayIds: ["e"] } }) })).toBe(
    false,
  );
});
