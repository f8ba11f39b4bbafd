import { Animated, PanResponder } from "react-native";
import { createStore } from "@/lib/store";
import { nativeDriver } from "@/platform/device";
import { tap } from "@/platform/haptics";
import { showTabBar } from "@/ui/navigation/tabBar";
import { touchClaimed, touchIdOf } from "@/ui/touch/claims";
import {
  DEFAULT_TAB_INDEX,
  dragPosition,
  FEED_TABS,
  pageRevealed,
  pagerDecision,
  settlePage,
  withNeighbours,
} from "@/ui/touch/pager.rules";

const COUNT = FEED_TABS.length;
const FOLLOWING = FEED_TABS.indexOf("Following");
const SPRING = { damping: 28, stiffness: 260, mass: 0.9, overshootClamping: true, useNativeDriver: nativeDriver };

type Shown = {
  active: number;
  /** Pages are built when they are first needed, and stay. */
  mounted: ReadonlySet<number>;
  dragging: boolean;
  /** A drag or a slide is under way: other pages than the active one can be seen. */
  moving: boolean;
  followingWanted: boolean;
};

/** Pages side by side that follow the finger. */
export function createPages() {
  const store = createStore<Shown>({
    active: DEFAULT_TAB_INDEX,
    mounted: new Set([DEFAULT_TAB_INDEX]),
    dragging: false,
    moving: false,
    followingWanted: false,
  });
  const position = new Animated.Value(DEFAULT_TAB_INDEX);
  const show = (change: Partial<Shown>) => store.set({ ...store.get(), ...change });

  let width = 0;
  let touch: number | undefined;
  let failed = false;
  /** Where the drag began, and where it is. */
  let drag = { from: DEFAULT_TAB_INDEX, start: DEFAULT_TAB_INDEX, at: DEFAULT_TAB_INDEX };

  function activate(page: number, moving: boolean) {
    const { mounted, active } = store.get();
    if (page !== active) showTabBar();
    show({
      active: page,
      mounted: mounted.has(page) ? mounted : new Set([...mounted, page]),
      followingWanted: page === FOLLOWING,
      dragging: false,
      moving,
    });
  }

  function slideTo(page: number, vx = 0) {
    activate(page, true);
    const velocity = width > 0 ? (-vx * 1000) / width : 0;
    Animated.spring(position, { ...SPRING, toValue: page, velocity }).start(({ finished }) => {
      if (finished) show({ moving: false });
    });
  }

  /** Without sweeping past the pages between. */
  function jumpTo(page: number) {
    activate(page, false);
    position.stopAnimation();
    position.setValue(page);
  }

  const { panHandlers } = PanResponder.create({
    onStartShouldSetPanResponderCapture(event) {
      failed = false;
      touch = touchIdOf(event);
      return false;
    },
    onMoveShouldSetPanResponder(_, { dx, dy }) {
      if (failed || touchClaimed(touch)) return false;
      const decision = pagerDecision(dx, dy);
      failed = decision === "fail";
      return decision === "claim";
    },
    onPanResponderTerminationRequest: () => false,
    onPanResponderGrant() {
      const { active } = store.get();
      drag = { from: active, start: active, at: active };
      show({ dragging: true, moving: true });
      position.stopAnimation((value) => {
        if (Number.isFinite(value)) drag.start = value;
      });
    },
    onPanResponderMove(_, { dx }) {
      drag.at = dragPosition(drag.start, dx, width, COUNT);
      position.setValue(drag.at);
      if (!store.get().followingWanted && pageRevealed(drag.from, dx, COUNT) === FOLLOWING) {
        show({ followingWanted: true });
      }
    },
    onPanResponderRelease(_, { vx }) {
      const page = settlePage(drag.at, vx, drag.from, COUNT);
      if (page !== drag.from) tap();
      slideTo(page, vx);
    },
    onPanResponderTerminate: () => slideTo(drag.from),
  });

  function setWidth(measured: number) {
    width = measured;
  }

  /** Builds the pages next to the active one, so that a drag finds them ready. */
  function mountNeighbours() {
    const { mounted, active } = store.get();
    const all = withNeighbours(mounted, active, COUNT);
    if (all !== mounted) show({ mounted: all });
  }

  return { store, position, panHandlers, slideTo, jumpTo, setWidth, mountNeighbours };
}

export type Pages = ReturnType<typeof createPages>;
