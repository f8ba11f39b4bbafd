import { isFullFor, parseCapacityInput, spotsLine } from "./capacity.rules";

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
