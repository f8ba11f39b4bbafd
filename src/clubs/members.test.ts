import { memberSections, normalizeClubMember } from "./members.rules";

test("a member's fields come from the row, else from its user, and leaders are sorted by rank", () => {
  const row = {
    userId: "u",
    displayName: " ",
    supporter: null,
    user: { username: "sam", supporter: { cohort: "a" }, level: 3 },
  };
  expect(normalizeClubMember(row)).toMatchObject({ displayName: "sam", supporter: null, level: 3, role: "member" });
  const listed = ["moderator", "member", "Owner"].map((role) => ({ role, username: `the${role}` }));
  expect(memberSections(listed, "@THE").leaders.map(({ role }) => role)).toEqual(["Owner", "moderator"]);
});
