import type { Loose } from "./engine";

/** React's flag for a component that rendered in the last pass. */
const RENDERED = 1;
/** Functions, classes, and both kinds of `memo`. */
const COMPONENTS = [0, 1, 14, 15];

/** Counts the components that render. A development bundle reports them for React's developer tools. */
export function countRenders(global: Loose) {
  let count = 0;

  function add(fiber: Loose, before: Loose) {
    if (COMPONENTS.includes(fiber.tag) && (!before || fiber.flags & RENDERED)) count++;
    // React reuses the children of a component that had nothing to do.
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
