import {
  isOfficialMeet,
  officialFirst,
  organizerRefusalWords,
  pinOfficialMeets,
  staffOrganizationOf,
  withoutOrganizerPages,
} from "./organizers.rules";

test.each([
  [{ isVerifiedEmployee: true }, true],
  [{ isVerifiedEmployee: true, userMemberType: "brand" }, false],
  [{ isVerifiedEmployee: true, accountGone: "former" }, false],
  [{ cognitoGroups: ["VerifiedEmployee"] }, true],
  [{ attributes: { groups: ["VerifiedEmployee"] } }, true],
  [{ attributes: "VerifiedEmployee", groups: "VerifiedEmployee" }, false],
])("%j is staff: %p", (person, isStaff) => {
  expect(staffOrganizationOf(person)).toBe(isStaff ? "Zentrova" : null);
});

test("organizers' pages are filtered out, and their refusals have messages", () => {
  const people = [{ id: 1 }, { id: 2, profileKind: "organizer" }, { id: 3, profileKind: "Organizer" }];
  expect(withoutOrganizerPages(people).map(({ id }) => id)).toEqual([1, 3]);
  expect(withoutOrganizerPages(null)).toEqual([]);
  expect(organizerRefusalWords("ORGANIZER_PAGE_NO_DMS")).toBe("Organizer pages can't receive messages.");
  expect(organizerRefusalWords("OTHER")).toBeNull();
});

test("official clubs and meets are sorted first", () => {
  const clubs = [
    { id: "A", memberCount: 10 },
    { id: "B", memberCount: 3, official: true },
    { id: "C", memberCount: 10 },
    { id: "D", memberCount: 50, official: true },
  ];
  expect(officialFirst(clubs).map(({ id }) => id)).toEqual(["D", "B", "A", "C"]);

  const meets = [
    { id: "1", officialMeet: true, date: "2025-06-10" },
    { id: "2" },
    { id: "3", officialMeet: true, date: "2025-05-01", status: "active" },
    { id: "4", officialMeet: true, date: "2025-04-01", status: "cancelled" },
  ];
  expect(pinOfficialMeets(meets).map(({ id }) => id)).toEqual(["3", "1", "2", "4"]);
  expect(isOfficialMeet({ officialMeet: "yes" })).toBe(false);
});
