import type { ReportTarget } from "@/feed/feed.rules";
import type { ActionSignal } from "@/lib/deadline";
import { list, type Raw } from "@/lib/read";
import { encoded } from "@/lib/url";
import type { ReportReason } from "@/members/reports/reasons.rules";
import { moderationRequest } from "./request";

export type ReportStatus = "open" | "actioned" | "dismissed";
export type Resolution = "dismiss" | "content_removed" | "user_banned";

/** A report in the moderators' queue: any field may be missing. */
export type ModerationReport = Raw & {
  id?: string;
  status?: ReportStatus;
  reason?: ReportReason;
  contentType?: string;
  contentId?: string;
  contentOwnerId?: string | null;
  contentOwnerName?: string | null;
  snippet?: string | null;
  details?: string | null;
  contextUrl?: string | null;
  reporterName?: string | null;
  createdAt?: string;
  actionTaken?: Resolution | null;
  resolvedByName?: string | null;
};

type NewReport = ReportTarget & { reason: ReportReason; details?: string };

export async function reportContent(report: NewReport, signal?: ActionSignal) {
  const { contentType, contentId, reason, ...rest } = report;
  const { contentOwnerId, contentOwnerName, details, snippet, contextUrl, snapshot } = rest;
  const known = { contentOwnerId, contentOwnerName, details, snippet, contextUrl, snapshot };
  const given = Object.fromEntries(Object.entries(known).filter(([, value]) => value));
  const body = { contentType, contentId, reason, ...given };
  await moderationRequest("/moderation/reports", { method: "POST", body, signal });
}

export async function listReports(status: ReportStatus = "open") {
  const { reports } = await moderationRequest(`/moderation/reports?status=${encoded(status)}&limit=100`);
  return list(reports, (report): ModerationReport => report);
}

export async function openReportCount() {
  return Number((await moderationRequest("/moderation/reports/count")).open) || 0;
}

export async function resolveReport(id: string, action: Resolution, note?: string) {
  const path = `/moderation/reports/${encoded(id)}/resolve`;
  await moderationRequest(path, { method: "POST", body: { action, ...(note && { note }) } });
}
