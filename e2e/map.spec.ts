import { expect, test } from "./journey";

test("the local map service serves a style whose tiles hold the roads", async ({ request }) => {
  const style = await (await request.get("/services/maps/styles/v1/mapbox/standard?access_token=local")).json();
  const toronto = await request.get(style.sources.ground.tiles[0].replace("{z}/{x}/{y}", "14/4579/5979"));
  expect(toronto.ok()).toBe(true);
  expect((await toronto.body()).toString()).toContain("Avenue");
});
