import { canManageClubProfile, clubCustomRoles, memberCustomRoles, roleColor, roleLabelProblem } from "./roles.rules";

test.each([
  ["x", /2–24/],
  ["x".repeat(25), /2–24/],
  [` ${"x".repeat(23)}e\u0301 `, null],
  ["#1 fan", /Letters/],
  ["Fan #1", null],
  ["pit_crew", /Letters/],
  ["Crew 🏁", /Letters/],
  ["Crew\u007f", /Letters/],
  ["Mécano 写真", null],
  ["MODS", /leadership/],
  ["Zen  Trova", /leadership/],
  ["Modder", null],
  ["pit  CREW ", /share a name/],
])("the role name %j is validated", (label, problem) => {
  expect(roleLabelProblem(label, ["Pit crew"])).toEqual(problem && expect.stringMatching(problem));
});

test("a member's roles keep the club's order, three at most, and an unknown colour becomes the default", () => {
  const roles = clubCustomRoles({
    customRoles: [{ id: 1, label: "Odd" }, ...[..."abcd"].map((id) => ({ id, label: id }))],
  });
  expect(memberCustomRoles(["d", "gone", "c", "b", "a"], roles).map(({ id }) => id)).toEqual(["a", "b", "c"]);
  expect(roleColor({ color: "#F97316" })).toBe("#94a3b8");
});

test.each([
  [[], "active", "Admin", true],
  [[], "past_due", "admin", false],
  [[], "active", "moderator", false],
  [["me"], "past_due", "member", true],
])("with the admins %j, managing the profile as %s %s", (adminIds, status, role, may) => {
  expect(canManageClubProfile({ adminIds }, { status, role }, "me")).toBe(may);
});
