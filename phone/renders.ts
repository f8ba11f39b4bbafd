import type { Loose } from "./engine";

/** React's mark on a component that has rendered in the last pass. */
const RENDERED = 1;
/** Functions, classes, and both kinds of `memo`. */
const COMPONENTS = [0, 1, 14, 15];

/** Counts the components that render, through what a development bundle has for React's own tools. */
export function countRenders(global: Loose) {
  let count = 0;

  function add(fiber: Loose, before: Loose) {
    if (COMPONENTS.includes(fiber.tag) && (!before || fiber.flags & RENDERED)) count++;
    // Where React had nothing to do, it keeps the children as they were.
    if (before?.child === fiber.child) return;
    for (let child = fiber.child; child; child = child.sibling) add(child, child.alternate);
  }

  const hook = global.__REACT_DEVTOOLS_GLOBAL_HOOK__;
  const tell = hook?.onCommitFiberRoot;
  if (tell) {
    hook.onCommitFiberRoot = (id: number, root: Loose, ...rest: unknown[]) => {
      add(root.current, root.current.alternate);
      tell(id, root, ...rest);
    };
  }
  return () => count;
}
