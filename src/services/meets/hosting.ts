import { number, record } from "@/lib/read";
import type { MeetFields } from "@/meets/meet.rules";
import { unlessGone } from "../request";
import { meetAction, meetPath, meetsRequest, postToMeets } from "./request";

export async function pauseMeet(meetId: string, reason = "manual", signal?: AbortSignal) {
  await postToMeets(meetPath(meetId, "pause"), { reason }, signal);
}

export async function resumeMeet(meetId: string, signal?: AbortSignal) {
  await postToMeets(meetPath(meetId, "resume"), {}, signal);
}

/** `revealAt` is a date and time in the meet's zone, null to turn a scheduled reveal off, or "now". */
export type MeetPatch = Omit<MeetFields, "revealAt"> & { revealAt?: { date: string; time: string } | "now" | null };

const putMeet = (meetId: string, body: MeetPatch, signal?: AbortSignal) =>
  meetsRequest(meetPath(meetId), { method: "PUT", body, signal });

export async function updateMeet(meetId: string, patch: MeetPatch, signal?: AbortSignal): Promise<MeetFields> {
  const body = await putMeet(meetId, patch, signal);
  return record(record(body.data).meet ?? body.data ?? body.meet ?? body);
}

export async function cancelMeet(meetId: string, signal?: AbortSignal) {
  const { ticketsToRefund } = await putMeet(meetId, { status: "cancelled" }, signal);
  return { ticketsToRefund: Math.max(0, number(ticketsToRefund)) };
}

export async function deleteMeet(meetId: string, signal?: AbortSignal) {
  await unlessGone(meetAction(meetId, { action: "soft-delete" }, signal));
}
