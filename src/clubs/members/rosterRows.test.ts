import { readPartner } from "../profile/partner.rules";
import { rosterRows } from "./rosterRows.rules";

const members = [
  { userId: "ann", username: "ann", role: "member", customRoleIds: [] },
  { userId: "bo", username: "bo", role: "owner", customRoleIds: [] },
];
const shops = (count: number) =>
  Array.from({ length: count }, (_, n) => readPartner({ type: "shop", id: `s${n}`, name: "Quench" }) ?? []).flat();
const PLAIN = {
  members,
  partners: [],
  query: "",
  hasMore: false,
  canManage: false,
  canReview: false,
  canInvite: false,
};
const ids = (change: object) => rosterRows({ ...PLAIN, ...change }).map(({ id }) => id);

test("leaders come first, and members without rights don't see an empty partners section", () => {
  expect(ids({})).toEqual(["Leadership heading", "bo", "Members heading", "ann"]);
});

test("a search keeps the leaders' actions and hides partners that don't match", () => {
  const leader = { canManage: true, canReview: true, canInvite: true, partners: shops(1) };
  expect(ids({ ...leader, query: "@ANN" })).toEqual(["requests", "invites", "Members heading", "ann"]);
});

test.each([
  [0, true],
  [23, true],
  [24, false],
])("with %i partners, another one can be added: %s", (count, canAdd) => {
  expect(rosterRows({ ...PLAIN, canManage: true, partners: shops(count) })[0]).toMatchObject({ canAdd });
});

test.each([
  [true, /Show more/],
  [false, /^No member matches “zed”/],
])("the text for an empty search result, with more pages to load: %s", (hasMore, words) => {
  expect(rosterRows({ ...PLAIN, query: " zed ", hasMore })).toMatchObject([{ words: expect.stringMatching(words) }]);
});
