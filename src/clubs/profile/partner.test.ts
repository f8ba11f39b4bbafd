import { partnerCandidates } from "./partner.rules";

test("partner search lists businesses first and leaves out partners, duplicates and the viewer", () => {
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
