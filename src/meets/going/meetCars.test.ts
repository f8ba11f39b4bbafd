import { bringableCars, myMeetCars, toggleCar } from "./meetCars.rules";

const DAY = "2025-06-07";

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
