import { hasOwnPhoto, initialsOf, plainInitials } from "./initials.rules";

test.each([
  ["turbo fan", "TF"],
  ["@night_owl", "NO"],
  ["Crew (@crew42)", "C"],
  ["émile zola", "ÉZ"],
  ["🏎️racer", "🏎"],
  ["!!!", "?"],
  [undefined, "?"],
])("the initials of %s are %s", (name, initials) => expect(initialsOf(name)).toBe(initials));

test("plain initials aren't cleaned", () => {
  expect(["road.runner", "@ace", "", null].map(plainInitials)).toEqual(["RR", "@", "?", "?"]);
});

test.each([
  [null, false],
  [7, false],
  [" ", false],
  ["data:image/png;base64,AAAA", false],
  ["https://x.example/default/profilePicture/a.png", false],
  ["https://x.example/zvdefaultwhite.png", false],
  ["https://x.example/_next/image?url=%2FZVDefault.png&w=128", false],
  ["https://x.example/me.jpg", true],
])("%s is the member's own photo: %s", (uri, own) => expect(hasOwnPhoto(uri)).toBe(own));
