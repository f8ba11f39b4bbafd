import { fireEvent, render, screen } from "@testing-library/react-native";
import { Phone } from "@tests/Phone";
import { TimePicker } from "./TimePicker";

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
