// The data of a join request's page.

import { memberRouteParam } from "@/identity/standing.rules";
import { filled, isRecord, numeric, type Raw, record, text, texts, withTexts } from "@/lib/read";
import { dotted } from "@/lib/text";
import { carLine, eligibilityTone, PARTICIPATION_LABELS } from "./review.rules";

export const REVIEWED_BY_LEADERS = "Requests to join are reviewed by the club’s owner, admins and moderators.";

export type RequestView = NonNullable<ReturnType<typeof requestView>>;
export type RequestCar = NonNullable<ReturnType<typeof carOf>>;

function localDate(time: unknown) {
  const date = new Date(text(time));
  return Number.isNaN(date.getTime()) ? "" : date.toLocaleDateString();
}

export const applicantNotes = ({ buildDescription, additionalNotes }: Raw, between: string) =>
  [buildDescription, additionalNotes].filter(filled).join(between);

function carOf({ current, submitted, photos, inGarage, vehicleId }: Raw) {
  const shown = [current, submitted].find(isRecord);
  if (!shown) return null;
  const mods = texts(shown.mods);
  const level = numeric(shown.modLevel);
  const hasChanged = isRecord(submitted) && carLine(submitted) !== carLine(shown);
  return {
    title: carLine(shown) || "Their car",
    photos: [...new Set(texts(photos))],
    facts: dotted(text(shown.color), level !== null && `Mod level ${level}`),
    mods: mods.length ? `Mods: ${mods.join(", ")}${(numeric(shown.modCount) ?? 0) > mods.length ? "…" : ""}` : "",
    change: hasChanged ? `They applied with: ${carLine(submitted)}. Their garage shows it differently now.` : "",
    isGone: inGarage === false,
    vehicleId: vehicleId ? String(vehicleId) : "",
  };
}

function overrideLine(override: unknown) {
  const day = localDate(record(override).at);
  if (!override) return "";
  return day ? `Approved past the car rule on ${day}.` : "Approved past the car rule.";
}

/** Null when the response contains no request. */
export function requestView(detail: Raw) {
  const request = withTexts(detail.application);
  const status = text(request.status);
  if (!status) return null;
  const applicant = withTexts(detail.applicant);
  const eligibility = record(detail.eligibility);
  const asked = localDate(request.createdAt);
  return {
    request,
    userId: text(applicant.userId),
    name: text(applicant.displayName) || text(request.applicantName) || "Someone",
    avatar: text(applicant.avatar),
    profile: memberRouteParam(applicant, applicant.userId),
    line: dotted(
      !applicant.accountGone && applicant.username && `@${applicant.username}`,
      asked && `Asked ${asked}`,
      PARTICIPATION_LABELS.get(request.participationType),
    ),
    wasRemoved: detail.priorStatus === "removed",
    status: status === "rejected" ? "DECLINED" : status.toUpperCase(),
    isPending: status === "pending",
    tone: eligibilityTone(eligibility),
    restricted: !!eligibility.restricted,
    rule: text(eligibility.rule),
    verdict: text(eligibility.message),
    car: carOf(record(detail.car)),
    note: applicantNotes(request, "\n\n") || "No note.",
    rejectionReason: text(request.rejectionReason),
    canOverride: detail.canOverride === true,
    overrideLine: overrideLine(detail.override),
  } as const;
}

export const approveAnywayText = ({ verdict, rule }: Pick<RequestView, "verdict" | "rule">) =>
  `${verdict} They’ll join even though their car doesn’t meet the rule${rule ? ` (${rule})` : ""}. Your name and the time are recorded on their membership.`.trim();
