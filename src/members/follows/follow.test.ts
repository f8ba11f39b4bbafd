import { afterStep, bellLabel, bellSteps, bellToast, NOT_FOLLOWING, parseFollowState } from "./follow.rules";

test.each([
  [{ data: { isFollowing: true, notifyMeets: true } }, true, true],
  [{ following: true, notifyMeets: "yes" }, true, false],
  [{ notifyMeets: true }, false, false],
  [{ data: { isFollowing: 1 } }, false, false],
  [null, false, false],
])("%j is read as following %p, alerts %p", (answer, following, notifyMeets) => {
  expect(parseFollowState(answer)).toEqual({ following, notifyMeets });
});

test("the first tap on the bell follows and turns alerts on; the next ones change only the alerts", () => {
  const tap = (state = NOT_FOLLOWING) => bellSteps(state).reduce(afterStep, state);
  const on = tap();
  expect(on).toEqual({ following: true, notifyMeets: true });
  expect(tap(on)).toEqual({ following: true, notifyMeets: false });
  expect(bellSteps(tap(on))).toEqual(["bell-on"]);
  expect(afterStep(on, "unfollow")).toEqual(NOT_FOLLOWING);
  expect([bellToast(true, " @marit "), bellLabel(NOT_FOLLOWING, "  ")]).toEqual([
    "You'll be notified when @marit posts a meet",
    "Notify me when them posts a meet",
  ]);
});
