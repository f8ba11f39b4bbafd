import { renderHook } from "@testing-library/react-native";
import { useScrollToComments } from "./useScrollToComments";

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** Opens the page by a link to its comments. */
function open() {
  const { result } = renderHook(() => useScrollToComments(true));
  const scrollToOffset = jest.fn();
  result.current.scroller.current = { scrollToOffset } as never;
  function layOut(height: number) {
    result.current.onLayout({ nativeEvent: { layout: { height } } } as never);
    result.current.onResize();
    jest.advanceTimersByTime(1000);
  }
  return {
    layOut,
    touch: result.current.onTouchStart,
    offsets: () => scrollToOffset.mock.calls.map(([to]) => to.offset),
  };
}

test("a link to a car's comments follows them when late content moves them, until the page is touched", () => {
  const { layOut, touch, offsets } = open();
  layOut(512);
  layOut(912);
  touch();
  layOut(1012);
  expect(offsets()).toEqual([500, 900]);
});

test("a link to a car's comments follows them for three seconds", () => {
  const { layOut, offsets } = open();
  for (const height of [112, 212, 312, 412, 512]) layOut(height);
  expect(offsets()).toEqual([100, 200, 300, 400]);
});
