import { parseJson, record, text, trimmed } from "@/lib/read";
import { notificationIdOf } from "./staffAlerts.rules";

export type PushData = { actionUrl: string | null; recipientId: string | null; notificationId: string | null };
export type RecipientDecision = { kind: "open" } | { kind: "switch"; sub: string } | { kind: "drop" };

/** Some senders put the fields into `body`, as a record or as JSON. */
function bodyOf(data: unknown) {
  const { body } = record(data);
  return record(typeof body === "string" ? parseJson(body) : body);
}

export function pushDataOf(data: unknown): PushData {
  const body = bodyOf(data);
  const field = (name: string) => (text(record(data)[name]) || text(body[name])).trim() || null;
  return {
    actionUrl: field("actionUrl"),
    recipientId: field("recipientId"),
    notificationId: notificationIdOf(field("notificationId")),
  };
}

/** The notification's type for analytics, which accepts only short identifiers. */
export const typeOrUnknown = (type: unknown) => (/^[\w.-]{1,40}$/.test(text(type)) ? text(type) : "unknown");

export const pushTypeOf = (data: unknown) => typeOrUnknown(text(record(data).type, text(bodyOf(data).type)));

/** Reads the fields of a push from the system's notification object. */
export function readPush(notification: unknown) {
  const request = record(record(notification).request);
  const { title, body, ...content } = record(request.content);
  // on iOS, `content.data` holds only the payload's own `body`
  const data = record(request.trigger).payload ?? content.data;
  return {
    identifier: trimmed(request.identifier),
    type: pushTypeOf(data),
    ...pushDataOf(data),
    title: text(title) || null,
    body: text(body) || null,
  };
}

export const isNotificationTap = (response: unknown) => !!readPush(record(response).notification).identifier;

export function recipientDecision(
  recipientId: string | null,
  active: string | null,
  saved: string[],
): RecipientDecision {
  if (!recipientId || recipientId === active) return { kind: "open" };
  return saved.includes(recipientId) ? { kind: "switch", sub: recipientId } : { kind: "drop" };
}
