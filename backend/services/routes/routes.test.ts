import { caller } from "@tests/services";
import { lobbyId } from "../../world/cruise/demo";
import { routeId } from "../../world/cruise/routes";
import { memberId } from "../../world/people";
import { everyday } from "../../world/scenarios/everyday";

test("a private route is visible to its owner, and to a lobby for which the owner has chosen it", async () => {
  const call = caller(everyday());
  const id = routeId("Around the Block");
  const own = `/routes/routes?creatorId=${memberId("marit")}&privacy=all`;
  expect((await call("marit", "GET", own)).routes).toHaveLength(3);
  expect((await call("isaac", "GET", own)).routes).toHaveLength(1);
  expect((await call("isaac", "GET", `/routes/routes/${id}`)).status).toBe(404);
  const setIn = (lobby: string) => `/live/lobbies/${lobbyId(lobby)}/route`;
  expect((await call("bilal", "POST", setIn("Mazdas Only"), { routeId: id })).status).toBe(400);

  await call("marit", "POST", setIn("Sunday Coffee Convoy"), { routeId: id });
  expect((await call("isaac", "GET", `/routes/routes/${id}`)).status).toBe(200);
  expect((await call("isaac", "PUT", `/routes/routes/${id}`, { privacy: "public" })).status).toBe(403);
  expect((await call("isaac", "DELETE", `/routes/routes/${id}`)).status).toBe(403);
});

test.each([
  ["gpx", '<gpx xmlns="urn:gpx"><trk><trkpt lat="43.65" lon="-79.38"/><trkpt lon="-79.39" lat="43.66"/></trk></gpx>'],
  ["kml", "<kml><LineString><coordinates>\n-79.38,43.65,0 -79.39,43.66,0\n</coordinates></LineString></kml>"],
  ["geojson", '{"features":[{"geometry":{"type":"LineString","coordinates":[[-79.38,43.65],[-79.39,43.66]]}}]}'],
  ["google_maps", "https://www.google.com/maps/dir/43.65,-79.38/43.66,-79.39/@43.7,-79.4,12z"],
])("a %s import is private, and keeps the order of its stops", async (format, data) => {
  const { route } = await caller(everyday())("wren", "POST", "/routes/import", { format, data });
  expect(route).toMatchObject({ privacy: "private", waypoints: [{ lat: 43.65, lng: -79.38 }, { lat: 43.66 }] });
});

test.each([
  ["kml", "PK\u0003\u0004 an archive"],
  ["gpx", '<gpx><trkpt lat="143" lon="0"/><trkpt lat="" lon=""/></gpx>'],
  ["geojson", "{"],
  ["google_maps", "https://www.google.com/maps/dir/Toronto/Hamilton/@43.7,-79.4,12z"],
])("a %s import without usable coordinates is refused", async (format, data) => {
  expect((await caller(everyday())("wren", "POST", "/routes/import", { format, data })).status).toBe(400);
});
