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
])("%j reads %p on a date, full: %p", (meet, line, full) => {
  expect([spotsLine(meet, DAY), isFullFor(meet, DAY)]).toEqual([line, full]);
});

test("a capacity is blank, or a whole number from 1 to 100000", () => {
  expect([" 12 ", ""].map(parseCapacityInput)).toEqual([{ value: 12 }, { value: null }]);
  for (const typed of ["12.5", "-3", "0", "100001"]) expect(parseCapacityInput(typed)).toHaveProperty("error");
});

test("only cars that the member still owns can be brought, three at most", () => {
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

test("at a weekly meet, a member's cars are those of their night", () => {
  const car = (id: string, owner: string, attendanceDate?: string) => ({ id, owner: { id: owner }, attendanceDate });
  const attendingVehicles = [car("a", "me", DAY), car("b", "me", "2025-06-14"), car("c", "me"), car("d", "other", DAY)];
  const meet = { recurrenceType: "weekly", userAttendanceDate: DAY, attendingVehicles };
  expect(myMeetCars(meet, "me").map(({ id }) => id)).toEqual(["a", "c"]);
});

test("a save shows at once and is taken back when it fails", async () => {
  const set = jest.fn();
  await expect(toggleSaveOptimistic(false, set, () => Promise.reject(new Error("no")))).rejects.toThrow("no");
  expect(set.mock.calls).toEqual([[true], [false]]);
});
