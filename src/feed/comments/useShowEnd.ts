import { useLayoutEffect, useRef } from "react";

/** Scrolls to each comment that the member has sent. A list can't find its end before the new row is measured. */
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
