import { startTransition, useEffect, useState } from "react";

/** A component on a frozen screen never renders, and must not block the others for longer than this. */
const LONGEST_TURN_MS = 250;

/** Waiting components, in order: the first one renders next. */
const line: (() => void)[] = [];
let deadline: ReturnType<typeof setTimeout> | undefined;

function callFirst() {
  const [first] = line;
  if (!first) return;
  deadline = setTimeout(() => leave(first), LONGEST_TURN_MS);
  first();
}

function join(draw: () => void) {
  if (line.push(draw) === 1) callFirst();
}

function leave(draw: () => void) {
  const place = line.indexOf(draw);
  if (place < 0) return;
  line.splice(place, 1);
  if (place > 0) return;
  clearTimeout(deadline);
  callFirst();
}

/**
 * For heavy components that mount at the same time: returns false until the ones before this have rendered. Each then
 * renders in a frame of its own, which keeps frames short. With `urgent` it is true from the start.
 */
export function useStaggeredRender(urgent: boolean) {
  const [isDue, setDue] = useState(urgent);
  useEffect(() => {
    if (isDue) return;
    const draw = () => void requestAnimationFrame(() => startTransition(() => setDue(true)));
    join(draw);
    return () => leave(draw);
  }, [isDue]);
  return isDue;
}
