import {
  activeMentionQuery,
  compactLabel,
  hintsFor,
  insertMention,
  linkedCount,
  type MentionHint,
  nextBio,
  pickRefusal,
  placePick,
  rewriteToCurrent,
  segmentBio,
  tokenize,
} from "./bioMentions.rules";

const joe: MentionHint = { token: "joe", kind: "user", id: "1", username: "joe", label: "@joe" };

test.each([
  ["Hi @car_guy and @shop.", ["car_guy", "shop"]],
  ["mail@host @@x", []],
  ["@a__b", ["a"]],
  [`@${"a".repeat(60)}`, ["a".repeat(50)]],
  [undefined, []],
])("%p mentions %j", (text, tokens) => {
  expect(tokenize(text).map(({ token }) => token)).toEqual(tokens);
});

test.each([
  ["Café Motors & Co.", "CafeMotorsCo"],
  ["__Speed--Shop..", "Speed-Shop"],
  ["&&&", ""],
  [`${"ab-".repeat(30)}`, `${"ab-".repeat(24)}ab`],
])("the handle of %p is %p", (label, token) => {
  expect(compactLabel(label)).toBe(token);
});

test("a hint links only its first mention, and only if it can be displayed", () => {
  const links = (hint: MentionHint) =>
    segmentBio("@joe and @joe", [hint]).filter(({ type }) => type === "mention").length;
  expect([joe, { ...joe, hidden: true }, { ...joe, label: "" }, { ...joe, username: "" }].map(links)).toEqual([
    1, 0, 0, 0,
  ]);
  expect(hintsFor("@joe and @joe", [joe])).toEqual([{ token: "joe", kind: "user", id: "1" }]);
  expect(linkedCount("@joe", [{ ...joe, hidden: true }])).toBe(1);
  expect(segmentBio("by @joe.", [joe]).map(({ text }) => text)).toEqual(["by ", "@joe", "."]);
});

test("a bio that is too long can only be shortened, and an emoji counts as one character", () => {
  const text = (length: number) => "🚗".repeat(length);
  expect(nextBio(text(150), text(160))).toBe(text(160));
  expect(nextBio(text(150), text(161))).toBe(text(150));
  expect(nextBio(text(170), text(165))).toBe(text(165));
});

test("outdated handles are replaced, except hidden ones", () => {
  const moved = { ...joe, username: "joseph" };
  const shop: MentionHint = { token: "old", kind: "shop", id: "2", label: "Café Motors" };
  const hidden = { ...joe, token: "ana", username: "anna", hidden: true };
  expect(rewriteToCurrent("By @joe, @old, @ana, @who", [moved, shop, hidden])).toEqual({
    text: "By @joseph, @CafeMotors, @ana, @who",
    picks: [{ ...moved, token: "joseph" }, { ...shop, token: "CafeMotors" }, hidden],
  });
});

test.each([
  ["Hi @", 4, { start: 3, query: "" }],
  ["Hi @jo there", 6, { start: 3, query: "jo" }],
  ["email@x", 7, null],
  ["@x", -1, null],
  ["@x", 3, null],
])("in %p with the caret at %d, the typed mention is %j", (text, caret, active) => {
  expect(activeMentionQuery(text, caret)).toEqual(active);
});

test.each([
  ["Hi @jo there", 6, "Hi @joe_r there"],
  ["Hi @jo", 6, "Hi @joe_r "],
  ["Hi @john", 6, "Hi @joe_r "],
])("picking a handle in %p with the caret at %d gives %p", (text, caret, picked) => {
  expect(insertMention(text, 3, caret, "joe_r")).toMatchObject({ text: picked, caret: 10 });
});

test("picking a mention keeps the other hints at their positions", () => {
  const old = "@joe and @j";
  const edit = insertMention(old, 9, 11, "joe");
  const second = { ...joe, id: "2" };
  const unused = { ...joe, token: "gone", id: "3" };
  expect(placePick(old, [unused, joe], edit, second).map(({ id }) => id)).toEqual(["1", "2", "3"]);

  const before = insertMention("@j and @joe", 0, 2, "joe");
  expect(placePick("@j and @joe", [joe], before, second).map(({ id }) => id)).toEqual(["2", "1"]);
});

test("a sixth mention is refused, and one that doesn't fit", () => {
  const hints = ["a1", "a2", "a3", "a4", "a5"].map((token) => ({ ...joe, token }));
  const text = "@a1 @a2 @a3 @a4 @a5 ";
  expect(pickRefusal(text, hints, insertMention(text, text.length, text.length, "joe"), "joe")).toMatch(/up to 5/);
  const full = "x".repeat(156);
  const refused = (bio: string) =>
    pickRefusal(bio, [], insertMention(`${bio} @`, bio.length + 1, bio.length + 2, "joe"), "joe");
  expect([refused(full), refused(full.slice(2))]).toEqual(["Not enough room left for @joe.", null]);
});
