import { toggleSaveOptimistic } from "../saved.rules";
import { isFullFor, parseCapacityInput, spotsLine } from "./capacity.rules";
import { bringableCars, myMeetCars, toggleCar } from "./meetCars.rules";

const DAY = "2025-06-07";

test.each([
  [{ capacity: 0, isFull: true }, null, false],
  [{ capacity: 40 }, "40 spots", false],
  [{ capacity: 40, spotsLeft: 0, isFull: true }, "Full", true],
  [{ capacity: 40, recurrenceType: "weekly", spotsLeft: 3, isFull: true }, "40 of 40 spots left", false],
  [{ capacity: 40, spotsLeftByDate: { [DAY]: 0 }, isFull: false }, "Full", true],
])("on a given date, %j shows %p and is full: %p", (meet, line, full) => {
  expect([spotsLine(meet, DAY), isFullFor(meet, DAY)]).toEqual([line, full]);
});

test("the capacity is empty or a whole number from 1 to 100000", () => {
  expect([" 12 ", ""].map(parseCapacityInput)).toEqual([{ value: 12 }, { value: null }]);
  for (const typed of ["12.5", "-3", "0", "100001"]) expect(parseCapacityInput(typed)).toHaveProperty("error");
});

test("up to three cars can be brought, and only ones that the member still owns", () => {
  const garage = [
    { id: "a" },
    { id: "b", currentlyOwned: "False" },
    { id: "c", listingMode: "behalf" },
    { id: "d", status: "Deleted" },
    {},
  ];
  expect(bringableCars(garage)).toEqual([{ id: "a" }]);
  expect(toggleCar(["a", "b", "c"], "d")).toEqual({ ids: ["a", "b", "c"], capped: true });
  expect(toggleCar(["a", "b", "c"], "b")).toEqual({ ids: ["a", "c"], capped: false });
});

test("for a weekly meet, only the member's cars for their own night are returned", () => {
  const car = (id: string, owner: string, attendanceDate?: string) => ({ id, owner: { id: owner }, attendanceDate });
  const attendingVehicles = [car("a", "me", DAY), car("b", "me", "2025-06-14"), car("c", "me"), car("d", "other", DAY)];
  const meet = { recurrenceType: "weekly", userAttendanceDate: DAY, attendingVehicles };
  expect(myMeetCars(meet, "me").map(({ id }) => id)).toEqual(["a", "c"]);
});

test("saving a meet shows at once and is undone when it fails", async () => {
  const set = jest.fn();
  await expect(toggleSaveOptimistic(false, set, () => Promise.reject(new Error("no")))).rejects.toThrow("no");
  expect(set.mock.calls).toEqual([[true], [false]]);
});
