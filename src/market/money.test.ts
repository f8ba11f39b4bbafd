import { counterProblem, leadingAmount, offerProblem } from "./money.rules";

test.each([
  ["12,50", 12.5],
  ["1,200", 1200],
  [" 1 200,50", 1200.5],
  ["1,250.50", 1250.5],
  ["12.5.3", 12.5],
  [".", 0],
  ["cheap", 0],
])("the typed price %p is %p", (typed, amount) => expect(leadingAmount(typed)).toBe(amount));

test.each([
  [599.99, 1000, "Try $600 or more."],
  [14, 24, "Try $15 or more."],
  [0, null, "Enter an amount first."],
])("an offer of %p for an asking price of %p is refused", (amount, ask, words) =>
  expect(offerProblem(amount, ask)).toContain(words),
);

test("an offer must be at least 60 percent of the asking price, if there is one", () => {
  expect([offerProblem(600, 1000), offerProblem(15, 24), offerProblem(1, null)]).toEqual([null, null, null]);
});

test.each([
  [300, 340, "A counter has to be above their $300."],
  [341, 340, "You can’t counter above your own asking price."],
  [301, 340, null],
  [9000, 0, null],
])("a counter-offer of %p to $300 with an asking price of %p", (amount, ask, problem) =>
  expect(counterProblem(amount, 300, ask)).toBe(problem),
);
