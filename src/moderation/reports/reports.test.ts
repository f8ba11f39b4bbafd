import { serverCopyNotes } from "./reports.rules";

test("a report of an ownerless shop that was edited to nothing has both notes", () => {
  expect(serverCopyNotes({ contentType: "shop", snapshot: { editedTo: "" } })).toEqual([
    'Edited since: now reads ""',
    "Unclaimed listing: no owner account to ban",
  ]);
});
