import { accessFromError, accessFromLobby, joinGate } from "./gate.rules";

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
