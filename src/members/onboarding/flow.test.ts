import { nextStep, stepBefore } from "./flow.rules";

test("members who have a car skip the garage step, forwards and backwards", () => {
  expect([1, 5, 6, 7].map((step) => nextStep(step, false))).toEqual([2, 6, 7, 7]);
  expect([1, 5, 6, 7].map((step) => nextStep(step, true))).toEqual([2, 7, 7, 7]);
  expect([1, 2, 6, 7].map((step) => stepBefore(step, false))).toEqual([1, 1, 5, 6]);
  expect([1, 2, 6, 7].map((step) => stepBefore(step, true))).toEqual([1, 1, 5, 5]);
});
