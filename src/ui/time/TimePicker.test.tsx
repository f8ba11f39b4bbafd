import { fireEvent, render, screen } from "@testing-library/react-native";
import { Phone } from "@tests/Phone";
import { TimePicker } from "./TimePicker";
import { label12, nextQuarter, startHasPassed, time12, toHHmm } from "./timeOfDay.rules";

test.each([
  ["00:30", "12:30 AM", "12:30 AM"],
  ["12:00", "12:00 PM", "12:00 PM"],
  [" 7:05 ", "7:05 AM", "7:05 AM"],
  ["19:05:59", "7:05 PM", "7:05 PM"],
  ["19:05 sharp", "", "7:05 PM"],
  ["24:00", "", ""],
  ["7:5", "", ""],
])("%p is formatted as %p by `label12` and as %p by `time12`", (time, strict, lenient) => {
  expect([label12(time), time12(time)]).toEqual([strict, lenient]);
});

test.each([
  [0, 0, "00:15"],
  [10, 15, "10:30"],
  [11, 50, "12:00"],
  [23, 59, "23:45"],
])("after %p:%p the next quarter is %p", (hour, minute, next) => {
  expect(toHHmm(nextQuarter(new Date(2025, 5, 7, hour, minute)))).toBe(next);
});

test.each([
  ["2025-06-07", "11:45", false],
  ["2025-06-07", "11:44", true],
  ["2025-06-06", "23:59", true],
  ["2025-06-08", "00:00", false],
  ["2025-06-07", "9:30", false],
])("at noon on June 7, a start on %p at %p has passed: %p", (date, time, passed) => {
  expect(startHasPassed(date, time, new Date(2025, 5, 7, 12, 0, 40))).toBe(passed);
});

test("the picker returns its selection only on DONE, and starts from the current value each time", () => {
  const onChange = jest.fn();
  render(
    <Phone>
      <TimePicker label="Start" value="18:07" onChange={onChange} />
    </Phone>,
  );
  const pick = (...names: string[]) => {
    for (const name of names) fireEvent.press(screen.getByRole("radio", { name }));
  };
  const field = screen.getByLabelText("Start: 6:07 PM");
  fireEvent.press(field);
  pick("9 o'clock", "15 minutes");
  expect(screen.getByText("9:15 PM")).toBeTruthy();
  expect(screen.queryByText(":07")).toBeNull();

  fireEvent.press(field);
  expect(screen.getByRole("radio", { name: "7 minutes", checked: true })).toBeTruthy();
  expect(onChange).not.toHaveBeenCalled();
  pick("12 o'clock", "0 minutes", "AM");
  fireEvent.press(screen.getByText("DONE"));
  expect(onChange.mock.calls).toEqual([["00:00"]]);
});
