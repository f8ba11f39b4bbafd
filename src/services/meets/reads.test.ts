import { serve } from "../../../tests/services";
import { fetchMeets } from "./reads";

test("meets to come are sorted by date", async () => {
  serve();
  const dates = (await fetchMeets()).map(({ date }) => date);
  expect(dates.length).toBeGreaterThan(1);
  expect(dates).toEqual([...dates].sort());
});
