import { serverCopyNotes } from "./reports.rules";

test("a report gets both notes when its shop has no owner and its content was edited to nothing", () => {
  expect(serverCopyNotes({ contentType: "shop", snapshot: { editedTo: "" } })).toEqual([
    'Edited since: now reads ""',
    "Unclaimed listing: no owner account to ban",
  ]);
});
