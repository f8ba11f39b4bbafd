import { act, render, renderHook, screen } from "@testing-library/react-native";
import { Animated } from "react-native";
import { showTabBar, tabBarTranslateY, useHideTabBarOnScroll } from "./tabBar";

jest.mock("expo-router", () => ({ useFocusEffect: () => {} }));
jest.mock("@/platform/device", () => ({ nativeDriver: false }));
jest.useFakeTimers();

const Bar = () => <Animated.View testID="bar" style={{ transform: [{ translateY: tabBarTranslateY }] }} />;
const at = (y: number) =>
  ({
    nativeEvent: { contentOffset: { y }, contentSize: { height: 5000 }, layoutMeasurement: { height: 800 } },
  }) as never;
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test("a tab bar remounted during its animation is at the animation's target", async () => {
  const list = await renderHook(useHideTabBarOnScroll);
  await render(<Bar />);
  for (const y of [100, 200]) list.result.current.onScroll(at(y));
  await pass(500);
  expect(screen.getByTestId("bar")).toHaveStyle({ transform: [{ translateY: 110 }] });

  showTabBar();
  await screen.unmount();
  await pass(1);
  await render(<Bar />);
  await pass(500);
  expect(screen.getByTestId("bar")).toHaveStyle({ transform: [{ translateY: 0 }] });
});
