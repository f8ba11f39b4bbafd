import type { Lobby } from "@/cruise/lobbies/lobbies.rules";
import { type LatLng, metresBetween } from "@/lib/distance";
import { isPrivateMeet } from "../../access/access.rules";
import { locationGateOf } from "../../locationGate.rules";
import type { MeetFields } from "../../meet.rules";

const SAME_PLACE_M = 2000;

/** The first open lobby that is already driving there. */
export const lobbyNear = <Near extends Pick<Lobby, "joinMode" | "lat" | "lng">>(lobbies: Near[], place: LatLng) =>
  lobbies.find(
    ({ joinMode, lat, lng }) =>
      joinMode === "open" && lat !== null && lng !== null && metresBetween({ lat, lng }, place) < SAME_PLACE_M,
  );

/** An open lobby is listed to everyone with its name and point, which a private meet or a gated address forbids. */
export const cruiseJoinMode = (meet: MeetFields) =>
  isPrivateMeet(meet) || locationGateOf(meet)?.unlockBy.length ? "invite" : "open";
