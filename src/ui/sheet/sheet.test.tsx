import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Modal } from "@tests/Modal";
import { Phone } from "@tests/Phone";
import { AccessibilityInfo, Text, type ViewProps } from "react-native";
import { prefersStill } from "@/platform/assistance";
import { Words } from "../kit/Words";
import { afterModalLeaves, MODAL_SETTLE_MS } from "./afterModalLeaves";
import { Sheet } from "./Sheet";
import { SheetTitle } from "./SheetTitle";

// The native driver doesn't run in tests, so its animations couldn't be observed.
jest.mock("@/platform/device", () => ({ ...jest.requireActual("@/platform/device"), nativeDriver: false }));
jest.mock("@/platform/assistance");
jest.mock("expo-router", () => ({ useFocusEffect: () => {} }));
jest.useFakeTimers();

const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));

function setUp() {
  const onClose = jest.fn();
  const onClosed = jest.fn();
  const draw = (open: boolean) => (
    <Phone>
      <Sheet open={open} onClose={onClose} onClosed={onClosed}>
        <Text>Content</Text>
      </Sheet>
    </Phone>
  );
  const { rerender } = render(draw(true));
  wait(300);
  fireEvent(screen.getByTestId("sheet"), "layout", { nativeEvent: { layout: { height: 300 } } });
  return { onClose, onClosed, open: (open: boolean) => rerender(draw(open)) };
}

/** A finger on the grab bar, with the events that the system sends. */
function finger() {
  const bar = screen.getByTestId("grab", { includeHiddenElements: true }).props as ViewProps;
  const touch = { touchActive: true, startPageX: 0, startPageY: 0, startTimeStamp: 0 };
  let now = { currentPageX: 0, currentPageY: 0, currentTimeStamp: Date.now() };
  function event(x: number, y: number) {
    const { currentPageX: previousPageX, currentPageY: previousPageY, currentTimeStamp: previousTimeStamp } = now;
    now = { currentPageX: x, currentPageY: y, currentTimeStamp: Date.now() };
    const touchHistory = {
      touchBank: [{ ...touch, ...now, previousPageX, previousPageY, previousTimeStamp }],
      numberActiveTouches: 1,
      indexOfSingleActiveTouch: 0,
      mostRecentTimeStamp: now.currentTimeStamp,
    };
    // biome-ignore lint/suspicious/noExplicitAny: the parts of an event that count
    return { nativeEvent: { touches: [{}] }, touchHistory } as any;
  }
  let held = false;
  bar.onStartShouldSetResponderCapture?.(event(0, 0));
  return {
    move(x: number, y: number, ms: number) {
      wait(ms);
      const moved = event(x, y);
      if (held) return act(() => bar.onResponderMove?.(moved));
      bar.onMoveShouldSetResponderCapture?.(moved);
      held = bar.onMoveShouldSetResponder?.(moved) === true;
      if (held) bar.onResponderGrant?.(moved);
    },
    release: () => act(() => held && bar.onResponderRelease?.(event(now.currentPageX, now.currentPageY))),
  };
}

const offset = () => {
  const [{ translateY }] = screen.getByTestId("sheet").props.style.transform;
  return Math.round(translateY);
};

test.each([
  ["a slow drag of 60", [0, 60, 600], false],
  ["a slow drag of 71", [0, 71, 600], true],
  ["a quick flick of 20", [0, 20, 30], true],
  ["a sideways swipe", [90, 80, 30], false],
  ["a touch that hardly moves", [0, 5, 5], false],
] as const)("%s asks to close: %s", (_name, [x, y, ms], closes) => {
  const { onClose } = setUp();
  const { move, release } = finger();
  move(x / 2, y / 2, ms / 2);
  move(x, y, ms / 2);
  release();
  expect(onClose).toHaveBeenCalledTimes(Number(closes));
  wait(2000);
  expect(offset()).toBe(0); // the owner kept it open
});

test("the sheet follows the finger", () => {
  setUp();
  const { move } = finger();
  move(0, 10, 100);
  move(0, 150, 100);
  expect(offset()).toBe(150);
  move(0, -40, 100);
  expect(offset()).toBe(0);
});

test("reopening a closing sheet keeps it open; touching a closing sheet pauses it until the release", () => {
  const { open, onClosed } = setUp();
  open(false);
  wait(150);
  open(true);
  wait(1000);
  expect(offset()).toBe(0);
  expect(onClosed).not.toHaveBeenCalled();

  open(false);
  wait(150);
  const { move, release } = finger();
  move(0, 8, 10);
  wait(1000);
  expect(onClosed).not.toHaveBeenCalled();
  release();
  wait(1000);
  expect(onClosed).toHaveBeenCalledTimes(1);
  expect(screen.queryByText("Content")).toBeNull();
});

test("on iOS, onClosed and afterModalLeaves wait until the window has faded out", async () => {
  const fade = jest.spyOn(Modal.prototype, "componentDidUpdate").mockImplementation(() => {});
  const { open, onClosed } = setUp();
  const next = jest.fn();
  open(false);
  afterModalLeaves().then(next);
  await act(() => jest.advanceTimersByTimeAsync(MODAL_SETTLE_MS + 200));
  expect([onClosed.mock.calls.length, next.mock.calls.length]).toEqual([0, 0]);

  await act(async () => screen.UNSAFE_getByType(Modal).props.onDismiss());
  expect([onClosed.mock.calls.length, next.mock.calls.length]).toEqual([1, 1]);
  fade.mockRestore();
});

test("a screen reader starts at a sheet's title, and can close the sheet with the escape gesture", () => {
  const focused = jest.spyOn(AccessibilityInfo, "sendAccessibilityEvent");
  const onClose = jest.fn();
  render(
    <Phone>
      <Sheet open onClose={onClose}>
        <SheetTitle>Report</SheetTitle>
        <Words role="heading">Why?</Words>
      </Sheet>
    </Phone>,
  );
  const window = screen.UNSAFE_getByType(Modal);
  act(() => window.props.onShow());
  expect(focused.mock.calls).toEqual([
    [expect.objectContaining({ props: expect.objectContaining({ children: "Report" }) }), "focus"],
  ]);
  fireEvent(screen.getByText("Report"), "accessibilityEscape");
  expect(onClose).toHaveBeenCalledTimes(1);
});

test("a screen reader moves to the title of an inline sheet once it has opened", () => {
  const focused = jest.spyOn(AccessibilityInfo, "sendAccessibilityEvent").mockClear();
  render(
    <Sheet inline open onClose={() => {}}>
      <SheetTitle>On the map</SheetTitle>
    </Sheet>,
    { wrapper: Phone },
  );
  expect(focused).not.toHaveBeenCalled();
  wait(300);
  expect(focused.mock.calls).toEqual([
    [expect.objectContaining({ props: expect.objectContaining({ children: "On the map" }) }), "focus"],
  ]);
});

test("with reduced motion, a sheet opens without an animation", () => {
  jest.mocked(prefersStill).mockReturnValue(true);
  render(<Sheet open onClose={() => {}} />, { wrapper: Phone });
  expect(offset()).toBe(0);
});
