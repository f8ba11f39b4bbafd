// Join requests, as a club's leaders review them.

import type { ClubApplication } from "@/clubs/review/review.rules";
import { changeCount } from "@/lib/changeCount";
import type { ActionSignal } from "@/lib/deadline";
import { list } from "@/lib/read";
import { encoded } from "@/lib/url";
import { clubPath, memberRequest, withId } from "./request";

const pathOf = (clubId: string, applicationId: string) => `${clubPath(clubId)}/applications/${encoded(applicationId)}`;

export const getClubApplication = (clubId: string, applicationId: string) =>
  memberRequest("GET", pathOf(clubId, applicationId));

/** The pending applications. */
export async function listClubApplications(clubId: string) {
  const body = await memberRequest("GET", `${clubPath(clubId)}/applications?status=pending`);
  return list<ClubApplication>(body.applications, (application) => withId(application));
}

/** Counts approvals, each of which may add a member. */
export const approvals = changeCount();

type Approval = { /** Approves past the club's car rule. */ override?: boolean; signal?: ActionSignal };

export async function approveClubApplication(clubId: string, id: string, { override, signal }: Approval = {}) {
  const sent = memberRequest("POST", `${pathOf(clubId, id)}/approve`, override ? { override } : {}, signal);
  const body = await approvals.during(sent);
  return { overridden: body.overridden === true };
}

export async function rejectClubApplication(clubId: string, id: string, reason = "", signal?: ActionSignal) {
  await memberRequest("POST", `${pathOf(clubId, id)}/reject`, { reason }, signal);
}
