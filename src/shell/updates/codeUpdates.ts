import { Keyboard } from "react-native";
import { onForeground } from "@/platform/appState";
import { codeMadeAt, fetchNewCode, restart, updatesOn } from "@/platform/codeUpdates";
import { confirmed } from "@/ui/dialog/confirmed";
import { restartApp } from "@/ui/restartApp";
import { isIosModalUp } from "@/ui/sheet/afterModalLeaves";
import { C } from "@/ui/theme";
import { formatCalendarDate } from "@/ui/time/calendar.rules";

const CHECK_GAP_MS = 60_000;

let started = false;
let checking = false;
let lastCheck = 0;
let touched = false;

/** From the first touch on, the member may have something to lose: new code no longer starts unasked. */
export function noteTouch() {
  touched = true;
}

const askToRestart = () =>
  confirmed("Update ready", "A new version of Zentrova is ready. Restart now to use it?", "Restart", "Later");

async function check(reason: "launch" | "resume") {
  if (checking || !updatesOn() || Date.now() - lastCheck < CHECK_GAP_MS) return;
  checking = true;
  lastCheck = Date.now();
  try {
    if (!(await fetchNewCode())) return;
    const unasked = reason === "launch" && !touched && !Keyboard.isVisible() && !isIosModalUp();
    if (unasked) await restart(C.page);
    else if (await askToRestart()) await restartApp();
  } catch {
    // The next return to the app tries again.
  } finally {
    checking = false;
  }
}

export function initUpdates() {
  if (started) return;
  started = true;
  check("launch");
  onForeground(() => check("resume"));
}

/** Which code runs, for the drawer's foot. */
export function runningBundle() {
  const madeAt = codeMadeAt();
  if (!madeAt) return "built-in";
  const date = formatCalendarDate(madeAt, { month: "short", day: "numeric" }, "en-CA");
  return `update ${date} ${madeAt.toLocaleTimeString("en-CA", { hour: "numeric", minute: "2-digit" })}`;
}
