import { useNavigation } from "expo-router";
import { type RefObject, useEffect, useEffectEvent } from "react";
import { showTabBar } from "./tabBar";

type Scrollable = {
  scrollToOffset?: (to: { offset: number; animated: boolean }) => void;
  scrollTo?: (to: { y: number; animated: boolean }) => void;
};

type TabNavigation = { isFocused: () => boolean; addListener: (event: "tabPress", listener: () => void) => () => void };

/** Scrolls the list to the top when its tab is pressed while showing. */
export function useTabScrollToTop(list: RefObject<Scrollable | null>, enabled = true) {
  const navigation = useNavigation<TabNavigation>();
  const toTop = useEffectEvent(() => {
    if (!enabled || !navigation.isFocused()) return;
    if (list.current?.scrollToOffset) list.current.scrollToOffset({ offset: 0, animated: true });
    else list.current?.scrollTo?.({ y: 0, animated: true });
    showTabBar();
  });
  useEffect(() => navigation.addListener("tabPress", () => toTop()), [navigation]);
}
