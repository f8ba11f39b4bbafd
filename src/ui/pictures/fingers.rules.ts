type Touch = { pageX: number; pageY: number };

/** The touches on the screen as one point: their centre, and the distance between the first two. */
export type Fingers = { count: number; x: number; y: number; spread: number };

const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / Math.max(1, values.length);

export function fingersOf({ nativeEvent: { touches } }: { nativeEvent: { touches: readonly Touch[] } }): Fingers {
  const [first, second] = touches;
  return {
    count: touches.length,
    x: mean(touches.map(({ pageX }) => pageX)),
    y: mean(touches.map(({ pageY }) => pageY)),
    spread: first && second ? Math.hypot(first.pageX - second.pageX, first.pageY - second.pageY) : 0,
  };
}
