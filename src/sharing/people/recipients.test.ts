import {
  filterRecipients,
  inviteRecents,
  inviteSearchRows,
  oneToOneIndex,
  recentRecipients,
  searchRecipients,
} from "./recipients.rules";
import { emptySelection, selectionReducer } from "./selection.rules";

const person = (name: string) => ({ id: name, userId: name, username: name, displayName: name.toUpperCase() });
const chat = (id: string, lastMessageAt: number, others: string[], more = {}) => ({
  id,
  lastMessageAt,
  participants: ["me", ...others].map(person),
  ...more,
});

const chats = [
  chat("old", 1, ["ann"]),
  chat("new", 9, ["ann"]),
  chat("blocked", 8, ["bad"]),
  chat("group", 7, ["bad", "cy", "di", "ed"]),
  chat("customer", 6, ["cy"], { boothSnapshot: { businessName: "Brass Nut" } }),
  chat("counter", 5, ["di"], { boothId: "b1", viewerSide: "shop" }),
  { id: "nameless", updatedAt: "1970-01-01T00:00:00.004Z", participants: [{}, {}, {}, null] },
];
const blocked = new Set(["bad"]);
const me = { userId: "me", username: "Myself" };
const recents = recentRecipients(chats, "me", blocked);

test("recent chats are listed newest first, one per person, without blocked people and chats as a shop", () => {
  expect(recents.map(({ key, name, tag }) => [key, name, tag])).toEqual([
    ["c:new", "ANN", null],
    ["c:group", "BAD, CY +2", "Group"],
    ["c:customer", "Brass Nut", "Shop"],
    ["c:nameless", "Group · 3 members", "Group"],
  ]);
  expect(inviteRecents(chats, "me", blocked).map(({ key }) => key)).toEqual(["p:ann"]);
  expect(filterRecipients(recents, " @AN").map(({ key }) => key)).toEqual(["c:new"]);
});

test("a person found by search is listed once, as their chat if there is one", () => {
  const found = [...["ann", "me", "bad", "Fay", "Fay"].map(person), { id: "x", username: "myself" }, { id: "y" }];
  const index = oneToOneIndex(chats, "me", blocked);
  const keys = (rows: { key: string }[]) => rows.map(({ key }) => key);
  expect(keys(searchRecipients(found, index, me, blocked))).toEqual(["c:new", "u:fay"]);
  expect(keys(searchRecipients(found, index, me, blocked, new Set(["c:new"])))).toEqual(["u:fay"]);
  expect(keys(inviteSearchRows([...found, person("a/b")], me, blocked, new Set(["p:ann"])))).toEqual(["p:Fay"]);
});

test("a full selection accepts no more, and can still be reduced", () => {
  const toggleAll = (from = emptySelection()) =>
    recents.reduce((selection, recipient) => selectionReducer(selection, { type: "toggle", recipient, cap: 2 }), from);
  expect(toggleAll().keys).toEqual(["c:new", "c:group"]);
  expect(toggleAll(toggleAll()).keys).toEqual(["c:customer", "c:nameless"]);
});
