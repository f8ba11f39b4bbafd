import { useEffect, useEffectEvent, useState } from "react";
import { useMemberId } from "@/identity/useAuth";
import { loaderKey, type ShareCardData } from "../shareCards.rules";
import { type ShareRef, shareRefKey } from "../shareRefs.rules";
import { loadShareCard, peekShareCard, SHARE_CARD_UNAVAILABLE_TTL_MS, shareCardExpiresAt } from "./cardLoader";

export type CardState = { status: "loading" | "error"; card?: undefined } | { status: "ready"; card: ShareCardData };

const LOADING: CardState = { status: "loading" };

function initialState(ref: ShareRef): CardState {
  const card = peekShareCard(ref);
  return card ? { status: "ready", card } : LOADING;
}

const renewalDelay = (ref: ShareRef) => Math.max(1000, (shareCardExpiresAt(ref) ?? 0) - Date.now() + 50);

/** A shared item's card, which reloads when its cache entry expires. With `enabled` false, nothing is requested. */
export function useShareCard(ref: ShareRef, enabled = true) {
  const item = `${useMemberId()}/${shareRefKey(ref)}`;
  const [held, setHeld] = useState(() => ({ item, state: enabled ? initialState(ref) : LOADING }));
  const [round, setRound] = useState(0);
  if (held.item !== item) setHeld({ item, state: enabled ? initialState(ref) : LOADING });

  const start = useEffectEvent((_run: string) => {
    let isCurrent = true;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const renewIn = (ms: number) => {
      timer = setTimeout(() => setRound((count) => count + 1), ms);
    };
    loadShareCard(ref).then(
      (card) => {
        if (!isCurrent) return;
        if (card !== held.state.card) setHeld({ item, state: { status: "ready", card } });
        renewIn(renewalDelay(ref));
      },
      () => {
        if (!isCurrent) return;
        // A card that is already shown stays when reloading it fails.
        if (held.state.card) renewIn(SHARE_CARD_UNAVAILABLE_TTL_MS);
        else setHeld({ item, state: { status: "error" } });
      },
    );
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  });
  const run = `${item}/${loaderKey(ref)}/${round}`;
  useEffect(() => (enabled ? start(run) : undefined), [enabled, run]);

  function retry() {
    setHeld({ item, state: LOADING });
    setRound(round + 1);
  }

  return [held.state, retry] as const;
}
