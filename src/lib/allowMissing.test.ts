import { allowMissing } from "./allowMissing";

const failed = () => Promise.reject(new Error("down"));

test("a failed request is missing, and the load fails only when all of its requests have", async () => {
  expect(await allowMissing([failed(), Promise.resolve([1])])).toEqual([null, [1]]);
  expect(await allowMissing([])).toEqual([]);
  await expect(allowMissing([failed(), failed()])).rejects.toThrow("down");
});
