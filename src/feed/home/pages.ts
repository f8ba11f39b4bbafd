import { createStore } from "@/lib/store";
import { showTabBar } from "@/ui/navigation/tabBar";
import { createPager } from "@/ui/touch/pager";
import { DEFAULT_TAB_INDEX, FEED_TABS, pageRevealed, withNeighbours } from "@/ui/touch/pager.rules";

const COUNT = FEED_TABS.length;
const FOLLOWING = FEED_TABS.indexOf("Following");

type Shown = {
  active: number;
  /** The pages mounted so far. They are mounted when first needed, and stay mounted. */
  mounted: ReadonlySet<number>;
  dragging: boolean;
  /** True during a drag or an animation, when neighbouring pages are visible. */
  moving: boolean;
  followingWanted: boolean;
};

/** The state of Home's pages, which can be swiped. */
export function createPages() {
  const store = createStore<Shown>({
    active: DEFAULT_TAB_INDEX,
    mounted: new Set([DEFAULT_TAB_INDEX]),
    dragging: false,
    moving: false,
    followingWanted: false,
  });
  const show = (change: Partial<Shown>) => store.set({ ...store.get(), ...change });

  const pager = createPager({
    count: () => COUNT,
    page: () => store.get().active,
    onGrab: () => show({ dragging: true, moving: true }),
    onDrag(from, dx) {
      if (!store.get().followingWanted && pageRevealed(from, dx, COUNT) === FOLLOWING) show({ followingWanted: true });
    },
    onSettle: slideTo,
  });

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
    pager.springTo(page, vx, () => show({ moving: false }));
  }

  /** Switches without an animation across the pages between. */
  function jumpTo(page: number) {
    activate(page, false);
    pager.jumpTo(page);
  }

  /** Mounts the neighbours of the active page, so that a drag shows their content. */
  function mountNeighbours() {
    const { mounted, active } = store.get();
    const all = withNeighbours(mounted, active, COUNT);
    if (all !== mounted) show({ mounted: all });
  }

  const { position, panHandlers, setWidth } = pager;
  return { store, position, panHandlers, slideTo, jumpTo, setWidth, mountNeighbours };
}

export type Pages = ReturnType<typeof createPages>;
