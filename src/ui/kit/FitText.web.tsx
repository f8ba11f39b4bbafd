import { useLayoutEffect, useRef } from "react";
import { Text, type TextProps } from "react-native";

/** Shrinks its text to fit one line. Phones do this natively. */
export function FitText({ minimumFontScale = 0.5, ...props }: TextProps) {
  const text = useRef<Text>(null);
  useLayoutEffect(() => {
    const node = text.current as unknown as HTMLElement;
    const observer = new ResizeObserver(() => {
      node.style.zoom = "1";
      const fitting = node.clientWidth / node.scrollWidth;
      if (fitting < 1) node.style.zoom = String(Math.max(minimumFontScale, fitting - 0.01));
    });
    if (node.parentElement) observer.observe(node.parentElement);
    return () => observer.disconnect();
  });
  return <Text ref={text} {...props} />;
}
