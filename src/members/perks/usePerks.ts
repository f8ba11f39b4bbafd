import type { ActionSignal } from "@/lib/deadline";
import { fetchMyClubMemberships } from "@/services/clubs/membership";
import {
  getMySupporterPerks,
  type PerksChange,
  removeReppinBusiness,
  requestReppinBusiness,
  updateMySupporterPerks,
} from "@/services/users/supporter";
import type { ActionTask } from "@/ui/load/actions";
import { useAction } from "@/ui/load/useAction";
import { useLoad } from "@/ui/load/useLoad";
import { useToast } from "@/ui/toast/useToast";

/** Loads and saves what a member shows beside their name. Each setting is saved on its own. */
export function usePerks() {
  const load = useLoad(getMySupporterPerks, []);
  const clubs = useLoad(fetchMyClubMemberships, []);
  const { run, busy, isBusy } = useAction(load.refresh);
  const toast = useToast();

  const save = (key: "level" | "title" | "club" | "shop", task: ActionTask<void>, done: string) =>
    run(task, {
      key,
      failure: "That did not save",
      deadline: null, // Each request has its own, and the buttons stay busy until the perks are loaded again.
      onDone: () => toast(done),
    });

  const change = (changes: PerksChange) => async (signal: ActionSignal) => {
    const perks = await updateMySupporterPerks(changes, signal);
    if (perks) load.update(() => perks);
    else await load.refresh();
  };

  return {
    load,
    clubs,
    busy,
    isBusy,
    saveLevel: (levelLock: number | null) => save("level", change({ levelLock }), "Level saved"),
    saveTitle(words: string) {
      const title = words.trim() || null;
      return save("title", change({ title }), title ? "Title saved" : "Title removed");
    },
    saveClub: (clubId: string | null) => save("club", change({ clubId }), clubId ? "Club saved" : "Club removed"),
    dropShop() {
      const drop = (signal: ActionSignal) => removeReppinBusiness(signal).then(load.refresh);
      return save("shop", drop, "Shop removed");
    },
    askShop(shopId: string, onAsked: () => void) {
      const ask = (signal: ActionSignal) => requestReppinBusiness(shopId, signal).then(onAsked).then(load.refresh);
      return save("shop", ask, "Request sent to the shop");
    },
  };
}

export type Perks = ReturnType<typeof usePerks>;
