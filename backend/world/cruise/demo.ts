import { hashPassword } from "../../passwords";
import { idOf } from "../ids";
import { memberId } from "../people";
import type { CoreWorld } from "../world";
import type { CruiseRecords, Lobby, LobbyMember } from "./records";
import { corner, routeId, routes } from "./routes";

const MINUTE = 60_000;
const PASSWORD = "demo";
let passwordHash = "";

export const lobbyId = (name: string) => idOf(`lobby ${name}`);

export function cruiseDemo({ now, cars }: CoreWorld): CruiseRecords {
  passwordHash ||= hashPassword(PASSWORD);

  function member(username: string, role: LobbyMember["role"], simulated: boolean): LobbyMember {
    const car = cars.find(({ ownerId, hidden }) => ownerId === memberId(username) && !hidden);
    const vehicleLabel = car && `${car.year} ${car.make} ${car.model}`;
    const status = simulated ? "cruising" : "away";
    return { memberId: memberId(username), role, status, shareVehicle: !!car, vehicleLabel, simulated };
  }

  /** The first of `people` is the host. */
  const lobby = (name: string, people: string[], more: Partial<Lobby>, driven: string[] = []): Lobby => ({
    id: lobbyId(name),
    hostId: memberId(people[0] ?? ""),
    name,
    description: "",
    joinMode: "open",
    members: people.map((username, n) => member(username, n ? "member" : "host", driven.includes(username))),
    banned: [],
    invites: [],
    createdAt: now - 90 * MINUTE,
    ...more,
  });

  const report = (type: string, by: string, east: number, north: number) => ({
    id: idOf(`road report ${type}`),
    authorId: memberId(by),
    type,
    lat: corner("toronto", east, north).lat,
    lng: corner("toronto", east, north).lng,
    votes: { [memberId("kwame")]: 1 as const },
    createdAt: now - (10 + north) * MINUTE,
  });

  return {
    routes: routes(now),
    lobbies: [
      lobby(
        "Night Shift Noodle Run",
        ["samira", "kwame", "mei", "andre", "marit"],
        { description: "Laps until the kitchen closes.", routeId: routeId("Midnight Noodle Loop") },
        ["samira", "kwame", "mei", "andre"],
      ),
      lobby("Sunday Coffee Convoy", ["marit", "isaac", "priya"], { routeId: routeId("Coffee Run to Barton Street") }),
      lobby("Old Iron Shakedown", ["rafael", "rosa", "ana"], { joinMode: "password", passwordHash }),
      lobby("Mazdas Only", ["bilal"], { restriction: { rules: [{ make: "Mazda" }] } }),
      lobby("Birthday Surprise Drive", ["harpreet", "finn"], {
        joinMode: "invite",
        invites: [{ token: idOf("lobby invite"), expiresAt: now + 24 * 60 * MINUTE }],
      }),
    ],
    lobbyUpdates: [
      {
        id: idOf("lobby update"),
        lobbyId: lobbyId("Night Shift Noodle Run"),
        type: "report",
        text: "mei reported a hazard",
        lat: corner("toronto", -4, 4).lat,
        lng: corner("toronto", -4, 4).lng,
        createdAt: now - 16 * MINUTE,
      },
    ],
    roadReports: [report("hazard", "mei", -4, 4), report("camera", "andre", -7, 2), report("closure", "isaac", 2, 3)],
  };
}
