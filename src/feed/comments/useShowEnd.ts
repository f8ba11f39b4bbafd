import { useLayoutEffect, useRef } from "react";

/** Scrolls to the end after each sent comment, once the list has measured the new row. */
export function useShowEnd(sentCount: number, scrollTo: (offset: number) => void) {
  const due = useRef(false);
  useLayoutEffect(() => {
    due.current = sentCount > 0;
  }, [sentCount]);

  return function onContentSizeChange(_width: number, height: number) {
    if (due.current) scrollTo(height);
    due.current = false;
  };
}
