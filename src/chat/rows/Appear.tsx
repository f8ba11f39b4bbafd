import { type ReactNode, useEffect, useState } from "react";
import { Animated } from "react-native";
import { nativeDriver } from "@/platform/device";

const SPRING = { toValue: 1, damping: 18, stiffness: 240, mass: 0.7, useNativeDriver: nativeDriver };

/** Animates a new row into place. `animated` is read at the first render only. */
export function Appear({ animated, children }: { animated: boolean; children: ReactNode }) {
  const [shown] = useState(() => (animated ? new Animated.Value(0) : null));
  useEffect(() => {
    if (shown) Animated.spring(shown, SPRING).start();
  }, [shown]);
  if (!shown) return children;
  const from = (start: number, end: number) => shown.interpolate({ inputRange: [0, 1], outputRange: [start, end] });
  return (
    <Animated.View style={{ opacity: shown, transform: [{ translateY: from(14, 0) }, { scale: from(0.96, 1) }] }}>
      {children}
    </Animated.View>
  );
}
