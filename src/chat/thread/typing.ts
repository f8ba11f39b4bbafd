import { typingDecision } from "../extras/extras.rules";
import type { ThreadCore } from "./core";

/** Tells the service when the member starts and stops typing. Returns a function that ends an announcement early. */
export function announceTyping(core: ThreadCore) {
  let startedAt: number | null = null;
  let last = core.get();

  function announce(typing: boolean) {
    startedAt = typing ? Date.now() : null;
    core.adapter.sendTyping?.(typing).catch(() => {});
  }

  core.store.on(() => {
    const { draft, editing } = core.get();
    // Behind another screen, the draft changes when the chat's other copy closes.
    const changed = core.focused && (draft !== last.draft || editing !== last.editing);
    last = core.get();
    const decision = changed && !editing && typingDecision(draft, startedAt, startedAt !== null, Date.now());
    if (decision) announce(decision === "start");
  });

  return () => {
    if (startedAt !== null) announce(false);
  };
}
