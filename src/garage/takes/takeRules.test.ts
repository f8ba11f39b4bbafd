import { mixColor } from "@/ui/mixColor.rules";
import { capturedLabel } from "@/ui/pictures/captured.rules";
import { formOf, issueOf } from "./composer/takeForm.rules";
import { formatScore, formatScoreLine, scoreColor, scoreLabel } from "./scores.rules";
import { issueDistance, takeProblem, yearSpan } from "./takes.rules";

test.each([
  [3.99, "Avoid"],
  [4, "Mixed"],
  [5.5, "Decent"],
  [7, "Good"],
  [8.49, "Good"],
  [8.5, "Loved"],
  [null, "No takes yet"],
])("the label of the score %p is %s", (score, label) => expect(scoreLabel(score)).toBe(label));

test.each([
  [1, "rgba(255,0,0,1)"],
  ["none", "rgba(255,0,0,1)"],
  [5, "rgba(108,80,80,0.511)"],
  [7.4, "rgba(60,145,60,0.633)"],
  [12, "rgba(0,255,0,1)"],
])("the score %p has the colour %s", (score, color) => {
  expect(scoreColor(score, { red: "#f00", green: "#00FF00ff", neutral: "rgba(90, 90, 90, 0.45)" })).toBe(color);
});

test("colours that can't be parsed aren't mixed", () => {
  expect([mixColor("red", "#fff", 0.49), mixColor("red", "#fff", 0.5)]).toEqual(["red", "#fff"]);
});

test("mileage, counts and dates are formatted", () => {
  expect(formatScore(7.25)).toBe("7.3");
  expect(formatScoreLine({ score: 7, takeCount: 12, verifiedCount: 1 })).toBe("7.0 · 12 takes · 1 verified owner");
  expect(formatScoreLine({ score: null, takeCount: 2, verifiedCount: 0 })).toBe("No takes yet");
  expect(yearSpan([2020, "2018", 2021.5])).toBe("2018–2020");
  expect(capturedLabel("2024-03-05T23:30:00-05:00")).toBe("Taken Mar 6, 2024");
  expect(capturedLabel("soon")).toBe("Capture date unknown");
  expect(issueDistance({ atKm: null, atMiles: 80000.4 })).toBe("at 80,000 mi");
});

const form = { ...formOf(), score: 7, text: "ten chars!", hasIssue: true, issueSummary: " Rust " };

test.each([
  [{ score: null, text: "" }, /^Pick a score/],
  [{ text: " nine only " }, /^Say a little more/],
  [{ issueSummary: "  " }, /^Say what went wrong/],
])("a take with %j is refused", (change, message) => expect(takeProblem({ ...form, ...change })).toMatch(message));

test.each([
  [{ hasIssue: false }, null],
  [{ odometer: "85,000" }, { summary: "Rust" }],
  [{ odometer: "-5" }, { summary: "Rust" }],
  [{ odometer: "0" }, { summary: "Rust", atKm: 0 }],
  [
    { odometer: "12.6", unit: "mi" as const },
    { summary: "Rust", atMiles: 13 },
  ],
])("the issue of a form with %j is sent as %j", (change, sent) =>
  expect(issueOf({ ...form, ...change })).toEqual(sent),
);
