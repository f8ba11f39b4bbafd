import { attendedCountLabel, attendedMeetLine, visitDateLabel, wentTimesLine } from "./attendedWords.rules";

test.each([
  [4, { verified: 9 }, "4 meets attended · 4 verified"],
  [1, { verified: 0 }, "1 meet attended"],
  [0, {}, null],
  [0, { isOwn: true }, "0 meets attended"],
  [null, { isOwn: true }, null],
])("an attended count of %p with %j is shown as %p", (count, options, label) =>
  expect(attendedCountLabel(count, options)).toBe(label),
);

test("visits and their dates are described", () => {
  expect(visitDateLabel("2025-02-30")).toBe("Sun, Mar 2, 2025");
  expect(wentTimesLine({ count: 1, lastAttended: null })).toBe("You went once");
  expect(wentTimesLine({ count: 3, lastAttended: "2020-03-07" })).toBe("You went 3 times · last Sat, Mar 7, 2020");
  expect(attendedMeetLine({ lastAttendedDate: "", date: "2020-03-07", city: "Oslo" })).toBe("Oslo");
});
