import { groupPreviewLine, normalizeGroup, validateGroupName } from "./groups.rules";

test("a group's name is limited in code points, and its row includes the mute state and a preview", () => {
  expect(["🚗".repeat(40), "🚗".repeat(41), " \n"].map((name) => !validateGroupName(name).error)).toEqual([
    true,
    false,
    false,
  ]);
  const group = normalizeGroup({
    id: "g",
    muted: true,
    adminOnly: true,
    lastMessagePreview: "a\n b",
    lastSenderName: "Sam",
  });
  expect(group).toMatchObject({ notify: "off", canPost: false });
  expect(group && groupPreviewLine(group, "me")).toBe("~Sam: a b");
});
