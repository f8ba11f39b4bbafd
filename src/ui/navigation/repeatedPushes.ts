import { routingQueue } from "expo-router/build/global-state/routingQueue";
import { openScreens } from "./screens";

const SECOND_TAP_MS = 500;

/**
 * The router pushes a screen only after the next render, so a second quick tap would open it once more. All of the
 * router's actions pass this queue, also those of its links.
 */
export function dropRepeatedPushes() {
  const { add } = routingQueue;
  let latest = { href: "", at: 0, below: 0 };
  routingQueue.add = (action) => {
    const { href = "", options } = (action.payload ?? {}) as Payload;
    const isPush = options?.event === "PUSH";
    const now = { href: isPush ? href : "", at: Date.now(), below: openScreens() };
    const isSecondTap = isPush && href === latest.href && Math.abs(now.at - latest.at) < SECOND_TAP_MS;
    // After a quick return, the same screen may open again.
    const wasLeft = !routingQueue.queue.length && now.below <= latest.below;
    if (isSecondTap && !wasLeft) return;
    latest = now;
    add(action);
  };
}

type Payload = { href?: string; options?: { event?: string } };
