import { type Raw, record, text } from "@/lib/read";
import { cutText } from "@/lib/text";

type Value = string | number | boolean | null;

/** Keeps only short texts, finite numbers, booleans and null. */
export function plainProps(props: unknown) {
  const plain: Record<string, Value> = {};
  for (const [key, value] of Object.entries(record(props))) {
    if (typeof value === "string") plain[key] = cutText(value, 200);
    else if (value === null || typeof value === "boolean" || Number.isFinite(value)) plain[key] = value as Value;
  }
  return plain;
}

const FORBIDDEN_PROPERTY_KEYS = new Set(
  [
    "email emailaddress mail name firstname lastname fullname displayname givenname familyname username handle",
    "userhandle phone phonenumber mobile tel address streetaddress street addressline1 addressline2 postalcode zip",
    "zipcode postcode content message messagetext text body description comment query search password token idtoken",
    "accesstoken refreshtoken",
  ].flatMap((keys) => keys.split(" ")),
);

export const isForbiddenKey = (key: string) => FORBIDDEN_PROPERTY_KEYS.has(key.toLowerCase().replace(/[_\-$\s]/g, ""));

const HOLDS_EMAIL = /[^\s@]@[^\s@]+\.[a-z]{2}/i;

/** Removes properties that could identify a person. */
const clean = (props: unknown): Raw =>
  Object.fromEntries(
    Object.entries(record(props)).filter(([key, value]) => !isForbiddenKey(key) && !HOLDS_EMAIL.test(text(value))),
  );

export const scrubProperties = (props: unknown) => plainProps(clean(props));

const PERSON_KEYS = ["$set", "$set_once"];
const ADDRESS_KEYS = ["url", "$current_url", "$referrer", "$initial_url"];

function cleanPerson(holder: Raw) {
  for (const key of PERSON_KEYS) {
    if (holder[key] && typeof holder[key] === "object") holder[key] = clean(holder[key]);
  }
  return holder;
}

/** The last filter before the outside service, whose client library also creates events of its own. */
export function scrubEvent<Event>(event: Event): Event {
  if (!event || typeof event !== "object") return event;
  const { event: name, properties } = event as Raw;
  const props = cleanPerson(clean(properties));
  for (const key of ADDRESS_KEYS) {
    if (!(key in props)) continue;
    if (name === "Application Opened") props.opened_from_link = Boolean(props[key]);
    delete props[key];
  }
  return cleanPerson({ ...event, properties: props }) as Event;
}

/** Names a screen by its route and never by its content: "/meet/[id]". */
export function screenNameFromSegments(segments: readonly unknown[]) {
  const kept = segments.map((segment) => text(segment)).filter((segment) => segment && !/^\(.*\)$/.test(segment));
  if (kept.at(-1) === "index") kept.pop();
  const name = `/${kept.join("/")}`;
  return /^[\w\-.+[\]/]+$/.test(name) ? name.slice(0, 160) : "/unknown";
}
