import { capturedLabel } from "@/ui/pictures/captured.rules";
import { formatRep, signed, stanceColor, stanceLabel, takeProblem, trajectoryLabel } from "./stance.rules";

test("ratings have labels, signs and colours", () => {
  expect([-6, -5, 0, 5, 6].map(stanceLabel)).toEqual(["Avoid", "Meh", "Neutral", "Solid", "Recommend"]);
  expect([14, -4, -0.4, "x"].map(signed)).toEqual(["+14", "−4", "0", "0"]);
  const palette = { red: "#f87171", green: "#34d399", neutral: "rgba(248,250,252,0.45)" };
  expect([5, -14, 0].map((stance) => stanceColor(stance, palette))).toEqual([
    "rgba(150,231,203,0.725)",
    "rgba(248,113,113,1)",
    palette.neutral,
  ]);
  expect(
    [
      { score: 2.5, members: 1 },
      { score: 9, members: 0 },
    ].map(formatRep),
  ).toEqual(["+3 rep · 1 member", "No takes yet"]);
  expect(["2024-03-01T00:05Z", null].map(capturedLabel)).toEqual(["Taken Mar 1, 2024", "Capture date unknown"]);
  expect([{ stance: 12 }, { stance: null }].map(trajectoryLabel)).toEqual(["was +10", null]);
});

test("a take needs a rating, and 0 counts as one", () => {
  expect(takeProblem({ stance: null, text: "" })).toMatch(/^Pick where/);
  expect(takeProblem({ stance: 0, text: " 123456789 " })).toMatch(/at least 10/);
  expect(takeProblem({ stance: 0, text: "1234567890" })).toBeNull();
});
