import { fireEvent, render, screen } from "@testing-library/react-native";
import { ClubReachEditor } from "./ClubReachEditor";
import type { ClubReach } from "./reach.rules";

test("a picked home city no longer applies once the member edits the field", () => {
  const homeBase = { city: "Toronto", region: "Ontario", country: "Canada", lat: 43.65, lng: -79.38 };
  const value: ClubReach = { scope: "local", radiusKm: 100, homeBase, cityLabel: "Toronto" };
  const onChange = jest.fn();
  render(<ClubReachEditor value={value} onChange={onChange} />);
  fireEvent.changeText(screen.getByDisplayValue("Toronto"), "To");
  expect(onChange).toHaveBeenCalledWith({ ...value, homeBase: null, cityLabel: null });
});
