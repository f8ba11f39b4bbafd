import { useEffect, useRef } from "react";

/** Brings a comment that is being sent into view. A list can't find its end before the new row is measured. */
export function useShowEnd(sending: boolean, scrollTo: (offset: number) => void) {
  const due = useRef(false);
  useEffect(() => {
    due.current = sending;
  }, [sending]);

  return function onContentSizeChange(_width: number, height: number) {
    if (due.current) scrollTo(height);
  };
}
