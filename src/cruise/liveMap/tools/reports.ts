import type { ReportType, RoadReport } from "@/cruise/lobbies/lobbies.rules";
import type { ActionSignal } from "@/lib/deadline";
import { callForHelp, createReport, voteReport } from "@/services/cruise/lobbies";
import { confirmed, destructive } from "@/ui/dialog/confirmed";
import { orAlert } from "../alerts";
import { addUpdate } from "../session/feeds";
import { isConcealed, type LiveMap, whereAmI } from "../state";

const GONE_SCORE = -2;

function replaceReport(live: LiveMap, reportId: string, ...replacement: RoadReport[]) {
  live.news.patch({ reports: [...live.news.get().reports.filter(({ id }) => id !== reportId), ...replacement] });
}

export async function fileReport(live: LiveMap, type: ReportType) {
  const here = whereAmI(live);
  if (!here) return;
  live.panels.patch({ reportOpen: false });
  if (isConcealed(live) && !(await confirmed("You are hidden.", "Others may see your name and this place.", "Report")))
    return;
  const send = async (signal: ActionSignal) => {
    const report = await createReport({ type, ...here }, signal);
    if (report) replaceReport(live, report.id, report);
  };
  await orAlert("Could not report", send, { key: type });
}

export async function voteOnReport(live: LiveMap, { id }: RoadReport, vote: "confirm" | "gone") {
  live.panels.patch({ selectedReport: null });
  const voted = await voteReport(id, vote).catch(() => null);
  if (!voted) return;
  if (vote === "gone" && voted.score <= GONE_SCORE) replaceReport(live, id);
  else replaceReport(live, id, voted);
}

export const confirmCall = () =>
  confirmed(
    "Tell the lobby you need a hand?",
    "Everyone in the lobby sees it, and anyone within 5 km gets alerted.",
    destructive("I need a hand"),
  );

export async function askForHand(live: LiveMap) {
  const update = await callForHelp(live.lobbyId, whereAmI(live), "help");
  if (!update) throw new Error("The call didn't go through");
  addUpdate(live, update);
}
