import { toggleSaveOptimistic } from "../saved.rules";

test("saving a meet shows at once and is undone when it fails", async () => {
  const set = jest.fn();
  await expect(toggleSaveOptimistic(false, set, () => Promise.reject(new Error("no")))).rejects.toThrow("no");
  expect(set.mock.calls).toEqual([[true], [false]]);
});
