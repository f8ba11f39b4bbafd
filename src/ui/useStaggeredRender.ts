import { startTransition, useEffect, useState } from "react";

/** A part on a frozen screen is never drawn, and must not hold up the others. */
const LONGEST_TURN_MS = 250;

/** In the order in which they came: the first one has the turn. */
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
 * For heavy parts that come several at once: false until those before this one are drawn. Each is then drawn in a
 * frame of its own, and no frame takes long. `urgent`: true from the start.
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
