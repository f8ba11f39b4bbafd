import { trimmed } from "@/lib/read";
import { decoded } from "@/lib/text";
import { hasDateForm } from "@/ui/time/days.rules";
import { CLAIM_TOKEN_RE, type TicketTransferOffer } from "../tickets.rules";

/** The token from a route parameter; null when its format is invalid. */
export function claimToken(param: unknown) {
  const token = decoded(trimmed(Array.isArray(param) ? param[0] : param));
  return CLAIM_TOKEN_RE.test(token) ? token : null;
}

export function claimBlocker(offer: TicketTransferOffer, waiverTicked: boolean, answers: Record<string, string>) {
  if (offer.waiverRequired && !waiverTicked) return "Accept the waiver to claim it.";
  const open = offer.registrationQuestions.find(({ id, required }) => required && !trimmed(answers[id]));
  return open ? `"${open.label}" needs an answer.` : null;
}

/**
 * A date without a time is a calendar day. Parsed as UTC, it would be shown as the previous day in western time zones.
 */
export function offerDate(sent: string) {
  const date = new Date(hasDateForm(sent) ? `${sent}T12:00:00` : sent);
  if (Number.isNaN(date.getTime())) return sent;
  return date.toLocaleDateString("en-US", { weekday: "long", month: "long", day: "numeric", year: "numeric" });
}
