import { scoreColor, scoreLabel } from "./scores.rules";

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
