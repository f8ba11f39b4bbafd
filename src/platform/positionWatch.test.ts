import { watchPositionAsync } from "expo-location";

jest.mock("expo-location");

// The file extension gets past the stand-in that other tests use.
const { watchPosition } = jest.requireActual<typeof import("./positionWatch")>("./positionWatch.ts");

test("a watch stopped while it is starting is removed and reports no more fixes", async () => {
  const remove = jest.fn();
  const onFix = jest.fn();
  jest.mocked(watchPositionAsync).mockResolvedValue({ remove });
  const stop = watchPosition({ everyMs: 1000 }, onFix);
  const report = jest.mocked(watchPositionAsync).mock.calls[0]?.[1];
  const coords = { latitude: 43, longitude: -79, heading: -1, speed: 0, accuracy: 5 };
  const reading = { coords: { ...coords, altitude: null, altitudeAccuracy: null }, timestamp: 7 };

  report?.(reading);
  stop();
  report?.(reading);
  await new Promise((resolve) => setImmediate(resolve));

  expect(onFix.mock.calls).toEqual([[{ lat: 43, lng: -79, heading: null, speed: 0, accuracy: 5, at: 7 }]]);
  expect(remove).toHaveBeenCalledTimes(1);
});
