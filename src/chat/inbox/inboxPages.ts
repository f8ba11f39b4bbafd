import { createStore } from "@/lib/store";
import { tap } from "@/platform/haptics";
import { createPager } from "@/ui/touch/pager";
import { type OpenRowAction, openRowReducer, tapIntent } from "./swipe.rules";
import { type InboxTab, shownInboxTab } from "./tabs.rules";

type Shown = {
  /** Kept while this tab is missing, so that it is selected again when it returns. */
  chosen: InboxTab;
  openRow: string | null;
  rowSwiping: boolean;
  paging: boolean;
  /** Whether pages beside the active one are visible. */
  moving: boolean;
};

/** The state of the inbox that gestures change: the page, and the row that is swiped open. */
export function createInboxPages() {
  const store = createStore<Shown>({ chosen: "chats", openRow: null, rowSwiping: false, paging: false, moving: false });
  const show = (change: Partial<Shown>) => store.set({ ...store.get(), ...change });
  let tabs: readonly InboxTab[] = ["chats"];
  let page = 0;

  function changeRows(action: OpenRowAction) {
    const openRow = openRowReducer(store.get().openRow, action);
    if (openRow !== store.get().openRow) show({ openRow });
  }
  const closeRows = () => changeRows({ type: "closeAll" });

  const pager = createPager({
    count: () => tabs.length,
    page: () => page,
    onGrab: () => show({ paging: true, moving: true, openRow: null }),
    onSettle: goTo,
  });

  function goTo(index: number, vx = 0) {
    page = index;
    show({ chosen: tabs[index] ?? store.get().chosen, paging: false, moving: true });
    pager.springTo(index, vx, () => show({ moving: false }));
  }

  return {
    store,
    pager,
    closeRows,
    /** Adding or removing a tab can change the index of the selected one. */
    setTabs(next: readonly InboxTab[]) {
      tabs = next;
      const index = tabs.indexOf(shownInboxTab(tabs, store.get().chosen));
      if (index === page) return;
      page = index;
      pager.jumpTo(index);
    },
    select(index: number) {
      closeRows();
      if (index === page) return;
      tap();
      goTo(index);
    },
    /** A tap while a row is open only closes that row. */
    pressRow(open: () => void) {
      if (tapIntent(store.get().openRow) === "close") return closeRows();
      tap();
      open();
    },
    leave: () => show({ openRow: null, rowSwiping: false }),
    swipeHandlers: {
      onOpen: (id: string) => changeRows({ type: "open", id }),
      onClose: (id: string) => changeRows({ type: "close", id }),
      onSwipeStart: () => show({ rowSwiping: true }),
      onSwipeEnd: () => show({ rowSwiping: false }),
    },
  };
}

export type InboxPages = ReturnType<typeof createInboxPages>;
