import { usePathname } from "expo-router";
import { useEffect, useRef } from "react";
import { activeSub, getUser, onStandingSignOut } from "@/identity/auth";
import { type StandingNotice, standingNoticeWords } from "@/identity/standing.rules";
import { onceActive } from "@/platform/appState";
import { shouldShowWelcome } from "@/services/startUp";
import { updateRequired } from "@/services/updates/updateFloor";
import { openUnasked } from "@/ui/navigation/openModal";
import { tellWithSupport } from "./support";

/** Tells members why an account was removed from this phone, when it was suspended or deleted elsewhere. */
export function AccountStandingNotices() {
  const path = usePathname();
  const latestPath = useRef(path);
  useEffect(() => {
    latestPath.current = path;
  }, [path]);

  useEffect(() => {
    const waiting: StandingNotice[] = [];
    let telling = false;
    let gone = false;
    let cancelWait = () => {};

    async function tellAll() {
      if (telling) return;
      telling = true;
      for (let next = waiting.shift(); next && !gone; next = waiting.shift()) {
        await tellWithSupport(standingNoticeWords(next));
      }
      telling = false;
      await greetNobody();
    }

    /** Shows the welcome screen when no account is left on the phone. */
    async function greetNobody() {
      const user = await getUser().catch(() => null);
      if (gone || user || ["/welcome", "/login"].includes(latestPath.current)) return;
      if (shouldShowWelcome({ signedIn: false, updateRequired: updateRequired() }))
        openUnasked("/welcome", () => !activeSub());
    }

    const stop = onStandingSignOut((notice) => {
      waiting.push(notice);
      cancelWait();
      cancelWait = onceActive(tellAll);
    });
    return () => {
      gone = true;
      stop();
      cancelWait();
    };
  }, []);
  return null;
}
