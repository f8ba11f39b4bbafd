import { type ComponentType, type JSX, lazy, Suspense } from "react";

const waiting: (() => Promise<unknown>)[] = [];

/**
 * For what nobody sees first: a sheet, a viewer, a screen. Its code comes when the app is idle, or when it is drawn.
 * Whoever uses it must reach it through this alone: what two pieces of code share is loaded with the start.
 */
export function later<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  const Part = lazy(async () => ({ default: await load() })) as unknown as (props: Props) => JSX.Element;
  waiting.push(load);
  return (props: Props) => (
    <Suspense>
      <Part {...props} />
    </Suspense>
  );
}

/** Brings all of it, one after another, so that opening something doesn't wait. */
export async function fetchLater() {
  // What doesn't come now is asked for again when it is drawn.
  for (const load of waiting.splice(0)) await load().catch(() => {});
}
