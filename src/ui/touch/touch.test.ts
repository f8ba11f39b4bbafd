import { tabBarIntent, tabBarSpace } from "../navigation/tabBar.rules";
import { claimTouch, resetTouchClaims, touchClaimed, touchIdOf } from "./claims";
import { createTapTracker, noteListCoasting, noteListScroll, resetListScroll } from "./tapGuard";

test("a claimed touch stays claimed, and the next one isn't", () => {
  const id = touchIdOf({ nativeEvent: { timeStamp: 71.5 } });
  claimTouch(id);
  claimTouch(undefined);
  expect([touchClaimed(id), touchClaimed(72), touchClaimed(undefined)]).toEqual([true, false, false]);
  resetTouchClaims();
  expect(touchClaimed(id)).toBe(false);
});

test("a touch that scrolls or stops a list isn't a tap", () => {
  const at = { x: 0, y: 0 };
  const tapAt = (time: number, id?: number, move = at) => {
    const tracker = createTapTracker();
    tracker.down(at, time, id);
    tracker.move(move);
    return tracker.isTap();
  };
  resetListScroll();
  expect(createTapTracker().isTap()).toBe(true);
  expect([tapAt(0, 1, { x: 6, y: 8 }), tapAt(0, 1, { x: 10.1, y: 0 })]).toEqual([true, false]);

  noteListScroll(1000);
  expect([tapAt(1100), tapAt(1120)]).toEqual([false, true]);

  noteListCoasting(true, 5000);
  expect([tapAt(6000, 7), tapAt(6001, 7), tapAt(6200, 8)]).toEqual([false, false, true]);
  noteListCoasting(true, 10_000);
  expect(tapAt(13_000, 9)).toBe(true); // the end of the scrolling was never reported
});

test("an earlier scroll doesn't block presses by keyboard or screen reader", () => {
  const tracker = createTapTracker();
  tracker.down({ x: 0, y: 0 }, 20_000);
  tracker.move({ x: 0, y: 90 });
  expect(tracker.isTap(21_000)).toBe(false);
  tracker.up(21_000);
  expect([tracker.isTap(21_300), tracker.isTap(22_000)]).toEqual([false, true]);
});

test.each([
  [{ y: 200, dy: 5, maxY: 900 }, null],
  [{ y: 200, dy: 7, maxY: 900 }, "hide"],
  [{ y: 200, dy: -7, maxY: 900 }, "show"],
  [{ y: 24, dy: 7, maxY: 900 }, "show"],
  [{ y: 899, dy: -7, maxY: 900 }, null],
  [{ y: 40, dy: 7, maxY: 0 }, "hide"],
])("scrolling %j makes the tab bar %s", (scroll, intent) => {
  expect(tabBarIntent(scroll)).toBe(intent);
});

test("the tab bar's space includes the system's inset", () => {
  expect([tabBarSpace(0), tabBarSpace(34)]).toEqual([63, 87]);
});
