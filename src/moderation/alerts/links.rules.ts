import { oneOf, record, text } from "@/lib/read";
import { encoded } from "@/lib/url";

const TARGETS = {
  post: { label: "Open the post", route: "/post/[id]", web: "/post/" },
  meet: { label: "Open the meet", route: "/meet/[id]", web: "/public-meets/" },
  club: { label: "Open the club", route: "/club/[id]", web: "/zvclubs/" },
  member: { label: "Open the profile", route: "/member/[username]", web: "/member/" },
  build: { label: "Open the build", route: "/build/[id]", web: "/community/builds/" },
  listing: { label: "Open the listing", route: "/listing/[id]", web: "/marketplace/" },
  spot: { label: "Open the photo spot", route: "/spot/[id]", web: "/spots/" },
  vehicle: { label: "Open the car", route: "/vehicle/[id]", web: "/my-garage/" },
} as const;

const STAFF_ALERT_TARGET_TYPES = Object.keys(TARGETS) as (keyof typeof TARGETS)[];

/** The record that an alert is about. A vehicle's id has the form "owner~vehicle". */
export type StaffAlertTarget = { type: keyof typeof TARGETS; id: string; handle?: string };

export function targetOf(raw: unknown): StaffAlertTarget | null {
  const target = record(raw);
  const type = oneOf(STAFF_ALERT_TARGET_TYPES, target.type);
  const id = text(target.id);
  const handle = text(target.handle);
  if (!type || !/^[\w.:~-]{1,128}$/.test(id)) return null;
  return /^[\w.-]{1,50}$/.test(handle) ? { type, id, handle } : { type, id };
}

export const targetLabel = ({ type }: StaffAlertTarget) => TARGETS[type].label;

export function vehicleParts(id: string) {
  const [, owner, vehicle] = /^([^~]+)~(.+)$/.exec(id) ?? [];
  return owner && vehicle ? { owner, vehicle } : null;
}

export function targetAppHref(target: StaffAlertTarget | null) {
  if (!target) return null;
  const { type, id } = target;
  if (type === "member") return { pathname: TARGETS.member.route, params: { username: id } };
  if (type !== "vehicle") return { pathname: TARGETS[type].route, params: { id } };
  const parts = vehicleParts(id);
  return parts && { pathname: TARGETS.vehicle.route, params: { id: parts.vehicle, owner: parts.owner } };
}

/** @public */
export function targetWebPath(target: StaffAlertTarget | null) {
  if (!target) return null;
  const { type, id, handle } = target;
  const { web } = TARGETS[type];
  if (type === "member") return handle ? web + encoded(handle) : null;
  if (type !== "vehicle") return web + encoded(id);
  const parts = vehicleParts(id);
  return parts && `${web}${encoded(parts.vehicle)}?owner=${encoded(parts.owner)}`;
}
