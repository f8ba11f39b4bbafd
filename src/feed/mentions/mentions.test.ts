import { mentionLinkParts } from "./mentions.rules";

/** The parts with the mentions in brackets, so that a case reads as the text does. */
const marked = (text: unknown) =>
  mentionLinkParts(text)
    .map((part) => (part.type === "mention" ? `[${part.text}]` : part.text))
    .join("");

test.each([
  ["see @ab_cd", "see [@ab_cd]"],
  ["@a, @ and @a.", "@a, @ and @a."],
  ["mail me@rider.example", "mail me@rider.example"],
  ["(@rider)", "([@rider])"],
  ["@@rider", "@@rider"],
  ["thanks @rider.-", "thanks [@rider].-"],
  ["@User @NULL @users", "@User @NULL [@users]"],
  ["@one @two", "[@one] [@two]"],
  ["@one@two", "[@one]@two"],
  ["é@RiderX", "é[@RiderX]"],
  [`@${"a".repeat(31)}`, `[@${"a".repeat(30)}]a`],
  ["", ""],
  [undefined, ""],
])("%p links %p", (text, links) => {
  expect(marked(text)).toBe(links);
});

test("plain text is one run", () => {
  expect(mentionLinkParts("a @user b @null c")).toHaveLength(1);
});
