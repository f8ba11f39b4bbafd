import { toRestriction, type VehicleRestriction } from "@/garage/restrictions/restrictions.rules";
import { countOf, isRecord, list, number, numeric, oneOf, type Raw, record, text, withTexts } from "@/lib/read";

/** The id of the open live map, which all drivers share without joining. */
export const LIVE_LOBBY_ID = "live";

export const STATUS_META = {
  cruising: { label: "Cruising", color: "#34d399", blurb: "Out and driving" },
  chilling: { label: "Chilling", color: "#60a5fa", blurb: "Parked up, still here" },
  away: { label: "Away", color: "#fbbf24", blurb: "Stepped away for a bit" },
  invisible: { label: "Hidden", color: "#f87171", blurb: "Off the map right now" },
} as const;

export const REPORT_META = {
  police: { label: "Speed trap", icon: "radio", color: "#60a5fa", blurb: "Police running radar" },
  camera: { label: "Camera", icon: "camera", color: "#f472b6", blurb: "Fixed speed or red-light camera" },
  hazard: { label: "Hazard", icon: "warning", color: "#fbbf24", blurb: "Debris, pothole, animal" },
  collision: { label: "Collision", icon: "car-sport", color: "#f87171", blurb: "Crash blocking the road" },
  closure: { label: "Closed", icon: "close-circle", color: "#a78bfa", blurb: "Road closed or blocked" },
} as const;

export type MemberStatus = keyof typeof STATUS_META;
export type ReportType = keyof typeof REPORT_META;

export const MEMBER_STATUSES = Object.keys(STATUS_META) as MemberStatus[];
export const REPORT_TYPES = Object.keys(REPORT_META) as ReportType[];

const UNKNOWN_REPORT = { label: "Report", icon: "alert-circle", color: "#9ca3af", blurb: "" } as const;

export function reportMeta(type: string) {
  const known = oneOf(REPORT_TYPES, type);
  return known ? REPORT_META[known] : UNKNOWN_REPORT;
}

export const JOIN_MODE_META = {
  open: { title: "Open", line: "Listed publicly. Anyone can join and see everyone on the map.", icon: "globe-outline" },
  password: {
    title: "Password",
    line: "Listed publicly, but people need the password to get in.",
    icon: "lock-closed-outline",
  },
  invite: {
    title: "Invite only",
    line: "Hidden from the list entirely. Only people you send the link to can join.",
    icon: "eye-off-outline",
  },
} as const;

export const JOIN_MODES = ["open", "password", "invite"] as const;

export type JoinMode = (typeof JOIN_MODES)[number];

/** `host`, `hostId` and `hostUsername` are kept as they were sent. */
export type Lobby = Raw & {
  id: string;
  name: string;
  description: string;
  joinMode: JoinMode;
  hasPassword: boolean;
  routeId: string | null;
  routeName: string | null;
  memberCount: number;
  joined: boolean;
  vehicleRestriction: VehicleRestriction | null;
  /** The place for which the lobby was created, such as a meet's. */
  lat: number | null;
  lng: number | null;
};

/** `verifiedVehicle`, the level and the badge fields are kept as they were sent. */
export type LobbyMember = Raw & {
  userId: string;
  username: string;
  avatarUrl: string | null;
  /** "host", "coleader" or "member". Newer versions of the service may have others. */
  role: string;
  status: MemberStatus;
  shareVehicle: boolean;
  vehicleLabel: string | null;
  vehicleImage: string | null;
};

export type LobbyListing = { lobbies: Lobby[]; live: { driverCount: number } };
export type LobbyDetail = { lobby: Lobby; members: LobbyMember[]; membership: LobbyMember | null };

export type LobbyUpdate = {
  id: string;
  /** "report", "stalled", "help", "incident" or "arrived". Newer versions of the service may have others. */
  type: string;
  text: string;
  at: number;
  lat: number | null;
  lng: number | null;
};

export type RoadReport = {
  id: string;
  /** Read it with `reportMeta`, since newer versions of the service may have other types. */
  type: string;
  lat: number;
  lng: number;
  score: number;
  createdAt: number;
  createdByName: string | null;
};

export const readLobby = (raw: Raw): Lobby => ({
  ...withTexts(raw),
  id: text(raw.id),
  name: text(raw.name),
  description: text(raw.description),
  // An unknown mode must not be treated as one that lets anyone join.
  joinMode: oneOf(JOIN_MODES, raw.joinMode) ?? "invite",
  hasPassword: raw.hasPassword === true,
  routeId: text(raw.routeId) || null,
  routeName: text(raw.routeName) || null,
  memberCount: countOf(raw.memberCount),
  joined: raw.joined === true,
  vehicleRestriction: toRestriction(raw.vehicleRestriction),
  lat: numeric(raw.lat),
  lng: numeric(raw.lng),
});

export const readLobbyMember = (raw: Raw): LobbyMember => ({
  ...withTexts(raw),
  userId: text(raw.userId),
  username: text(raw.username),
  avatarUrl: text(raw.avatarUrl) || null,
  role: text(raw.role) || "member",
  status: oneOf(MEMBER_STATUSES, raw.status) ?? "cruising",
  shareVehicle: raw.shareVehicle === true,
  vehicleLabel: text(raw.vehicleLabel) || null,
  vehicleImage: text(raw.vehicleImage) || null,
});

export const readLobbyListing = ({ lobbies, live }: Raw): LobbyListing => ({
  lobbies: list(lobbies, readLobby).filter(({ id }) => id),
  live: { driverCount: countOf(record(live).driverCount) },
});

export const readLobbyDetail = ({ lobby, members, membership }: Raw): LobbyDetail => ({
  lobby: readLobby(record(lobby)),
  members: list(members, readLobbyMember).filter(({ userId }) => userId),
  membership: isRecord(membership) ? readLobbyMember(membership) : null,
});

export function readLobbyUpdate(raw: Raw): LobbyUpdate | null {
  if (!text(raw.id)) return null;
  return {
    id: text(raw.id),
    type: text(raw.type),
    text: text(raw.text),
    at: number(raw.at),
    lat: numeric(raw.lat),
    lng: numeric(raw.lng),
  };
}

/** Null when the report has no valid position. */
export function readRoadReport(raw: Raw): RoadReport | null {
  const id = text(raw.id);
  const type = text(raw.type);
  const lat = numeric(raw.lat);
  const lng = numeric(raw.lng);
  if (!id || !type || lat === null || lng === null) return null;
  const createdByName = text(raw.createdByName) || null;
  return { id, type, lat, lng, score: number(raw.score), createdAt: number(raw.createdAt), createdByName };
}
