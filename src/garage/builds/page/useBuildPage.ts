import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";
import { useAuth } from "@/identity/useAuth";
import { useStore } from "@/lib/store";
import { fetchBuild, getCachedBuild, isFollowingBuild, toggleFollowBuild } from "@/services/garage/builds";
import { type NewOrder, newEntries, reorderBuildUpdates } from "@/services/garage/journal";
import { useAction } from "@/ui/load/useAction";
import { useLoad } from "@/ui/load/useLoad";
import { useToggles } from "@/ui/load/useToggles";
import { useOnReturn } from "@/ui/navigation/useOnReturn";
import { useSignInFirst } from "@/ui/navigation/useSignInFirst";
import { useToast } from "@/ui/toast/useToast";
import type { JourneyEntry } from "../../journal/entries.rules";
import { type EntryKind, moveItem } from "../../journal/journalKinds.rules";
import { createJournal, fetchAllBuildUpdates } from "./journal";

/**
 * The cached build, or the service's. Editing drops the cached copy, so returning from the editor loads the build
 * again.
 */
export function useBuild(id: string) {
  const [cached] = useState(() => getCachedBuild(id));
  const load = useLoad(async () => getCachedBuild(id) ?? (id ? fetchBuild(id) : null), [id]);
  useOnReturn(load.refresh);
  return { load, build: load.loading ? cached : load.data };
}

/**
 * Loads the open section without waiting for the build, and again whenever the screen regains focus, or when an entry
 * arrives that was still being sent then.
 */
export function useJournal(buildId: string, kind: EntryKind) {
  const [journal] = useState(() => createJournal(buildId));
  useEffect(() => (buildId ? journal.open(kind) : undefined), [journal, buildId, kind]);
  function loadAgain() {
    journal.markStale();
    journal.open(kind);
  }
  useOnReturn(loadAgain);
  const isInView = useIsFocused();
  const onNewEntry = useEffectEvent(() => isInView && loadAgain());
  useEffect(() => newEntries.on(() => onNewEntry()), []);
  return { journal, ...useStore(journal.store, (state) => state) };
}

export function useBuildFollow(buildId: string) {
  const { signedIn } = useAuth();
  const stored = useLoad(async () => signedIn && isFollowingBuild(buildId), [signedIn, buildId]);
  const toggles = useToggles((id, on) => toggleFollowBuild(id, !on));
  const signInFirst = useSignInFirst();
  const toast = useToast();
  const following = toggles.choice(buildId)?.value ?? stored.data === true;

  function toggle() {
    if (!signInFirst()) toggles.toggle(buildId, !following).catch(() => toast("Could not update following", "error"));
  }

  return { following, busy: toggles.busy(buildId), toggle };
}

export type Reorder = ReturnType<typeof useReorder>;

/** Lets the owner reorder the build updates. Nothing is sent until they save. */
export function useReorder(buildId: string, journal: ReturnType<typeof createJournal>) {
  const [list, setList] = useState<JourneyEntry[] | null>(null);
  const reload = () => journal.loadFirst("build");
  const { run, busy } = useAction(reload);
  const toast = useToast();

  const begin = () =>
    run(() => fetchAllBuildUpdates(buildId), {
      failure: "Could not load your updates",
      onDone: setList,
      onError: () => toast("Could not load your updates", "error"),
    });

  const send = (order: NewOrder, saved: string, ordered?: JourneyEntry[]) =>
    run((signal) => reorderBuildUpdates(buildId, order, signal), {
      failure: "Could not save the order",
      onDone() {
        toast(saved);
        setList(null);
        if (ordered) journal.showOrder(ordered);
        void reload();
      },
    });

  return {
    list,
    busy,
    begin,
    cancel: () => setList(null),
    move: (from: number, to: number) => setList((now) => now && moveItem(now, from, to)),
    save: () => list && send({ order: list.map(({ id }) => id) }, "Order saved", list),
    sortByDate: () => send({ reset: true }, "Back in date order"),
  };
}
