import { routingQueue } from "expo-router/build/global-state/routingQueue";

const SECOND_TAP_MS = 500;

/**
 * The router pushes a screen only after the next render, so a second quick tap would open it once more. All of the
 * router's actions pass this queue, also those of its links.
 */
export function dropRepeatedPushes() {
  const { add } = routingQueue;
  let latest = { href: "", at: 0 };
  routingQueue.add = (action) => {
    const pushed = "payload" in action && action.type === "ROUTER_LINK" ? (action.payload as Push) : null;
    const now = { href: pushed?.options.event === "PUSH" ? pushed.href : "", at: Date.now() };
    if (now.href && now.href === latest.href && Math.abs(now.at - latest.at) < SECOND_TAP_MS) return;
    latest = now;
    add(action);
  };
}

type Push = { href: string; options: { event?: string } };
