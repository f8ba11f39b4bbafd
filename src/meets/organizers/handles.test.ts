import { suggestOrganizerHandle } from "./handles.rules";

test.each([
  ["Crew (@Other)", "m.instagram.com/Sunday.Drivers/?hl=en", "sunday.drivers"],
  ["Crew", "https://www.instagram.com/%40north", "north"],
  ["Crew", "instagram.com/p/abc", "crew"],
  ["Crew", "instagram.com/a-b", "crew"],
  ["Crew", "instagram.com.example/north", "crew"],
  ["North Lot Crew ( @North..Lot )", "", "north.lot"],
  ["Café Nuit & Co’s Meet", "", "cafe_nuit_and_cos_meet"],
  [`${"a".repeat(29)} b`, "", "a".repeat(29)],
  [" ", "", ""],
])("for the name '%s' and the link '%s', the suggested username is '%s'", (name, link, handle) => {
  expect(suggestOrganizerHandle(name, link)).toBe(handle);
});
