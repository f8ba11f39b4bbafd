import { partnerCandidates } from "./partner.rules";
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
])("the role name %j", (label, problem) => {
  expect(roleLabelProblem(label, ["Pit crew"])).toEqual(problem && expect.stringMatching(problem));
});

test("a member's roles follow the club's order, three at most; an unknown colour is the default", () => {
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
])("managing the profile with admins %j as %s %s", (adminIds, status, role, may) => {
  expect(canManageClubProfile({ adminIds }, { status, role }, "me")).toBe(may);
});

test("partner candidates put businesses first and leave out partners, repeats and the viewer", () => {
  const results = [
    { kind: "person", id: "pat", username: "pat" },
    { kind: "person", id: "me", isSelf: true },
    { kind: "person", id: "page", profileKind: "organizer" },
    { kind: "shop", id: "taken" },
    { kind: "shop", id: "pat" },
    { kind: "shop", id: "pat" },
  ];
  const offered = partnerCandidates(results, [{ type: "shop", id: "taken" }]);
  expect(offered.map(({ sub }) => sub)).toEqual(["Organizer page", "Shop", "@pat"]);
});
