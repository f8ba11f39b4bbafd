import { BLANK_LOBBY, lobbyBody } from "./newLobby.rules";

test("a new lobby sends neither a password nor a car unless one was chosen", () => {
  const body = lobbyBody({ ...BLANK_LOBBY, name: " Run ", description: " ", password: "typed earlier" }, "1990 Mazda");
  expect(body).toEqual({ name: "Run", joinMode: "open", shareVehicle: false });
});
