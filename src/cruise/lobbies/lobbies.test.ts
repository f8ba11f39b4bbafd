import { accessFromError, accessFromLobby, joinGate } from "./gate.rules";
import { lobbyHeadcount, unlistedDrivers } from "./headcount.rules";
import { BLANK_LOBBY, lobbyBody } from "./newLobby.rules";

const refusal = { fatal: true, message: "This lobby is INVITE ONLY." };

test.each([
  [accessFromLobby({ lobby: {}, membership: {} }), { kind: "connect" }],
  [accessFromLobby({ lobby: { name: " ", memberCount: -3 } }), { title: "Join this lobby and share your location?" }],
  [
    accessFromLobby({ lobby: { name: "A", memberCount: 1 } }),
    { title: "Join A and share your location with 1 driver?" },
  ],
  [accessFromError(refusal, true), { kind: "ask" }],
  [accessFromError(refusal, false), { kind: "refused", message: refusal.message }],
  [accessFromError({ ...refusal, fatal: false }, true), { kind: "wait" }],
])("entering a lobby with %j leads to %j", (access, gate) => {
  expect(joinGate(false, access)).toMatchObject(gate);
});

test("everyone is counted once, stale drivers aren't, and the open map ignores the member list", () => {
  const members = [{ userId: "me" }, { userId: "driving" }, { userId: "parked" }];
  const drivers = [{ userId: "driving" }, { userId: "new" }, { userId: "silent", stale: true }];
  expect([false, true].map((isLiveMap) => lobbyHeadcount({ members, drivers, myId: "me", isLiveMap }))).toEqual([4, 3]);
  expect(unlistedDrivers(members, drivers, "me")).toEqual(["new"]);
});

test("a new lobby sends neither a password nor a car unless one was chosen", () => {
  const body = lobbyBody({ ...BLANK_LOBBY, name: " Run ", description: " ", password: "typed earlier" }, "1990 Mazda");
  expect(body).toEqual({ name: "Run", joinMode: "open", shareVehicle: false });
});
