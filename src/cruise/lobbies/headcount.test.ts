import { lobbyHeadcount, unlistedDrivers } from "./headcount.rules";

test("everyone is counted once, stale drivers aren't, and the open map ignores the member list", () => {
  const members = [{ userId: "me" }, { userId: "driving" }, { userId: "parked" }];
  const drivers = [{ userId: "driving" }, { userId: "new" }, { userId: "silent", stale: true }];
  expect([false, true].map((isLiveMap) => lobbyHeadcount({ members, drivers, myId: "me", isLiveMap }))).toEqual([4, 3]);
  expect(unlistedDrivers(members, drivers, "me")).toEqual(["new"]);
});
