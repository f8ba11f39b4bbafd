import { defaultDayId, lobbyLines } from "./days.rules";

test.each([
  ["2031-04-01T12:00Z", "a"],
  ["2031-05-02T02:00Z", "a"], // Still the 1st in Toronto
  ["2031-05-02T12:00Z", "b"],
  ["2031-06-01T12:00Z", "b"],
])("at %s, the page opens on day %s", (now, id) => {
  const days = [
    { id: "a", date: "2031-05-01" },
    { id: "b", date: "2031-05-02" },
  ];
  expect(defaultDayId(days, {}, Date.parse(now))).toBe(id);
});

test("a lobby that isn't open yet shows its opening time, and no reason for being closed", () => {
  const lobby = { id: "l", memberCount: 1, routeName: "Loop", joined: false, canJoin: false, reason: "Drivers only" };
  expect(lobbyLines({}, { ...lobby, opensAt: 2000 }, 1000)).toEqual({
    line: expect.stringMatching(/^Opens /),
    refusal: null,
  });
  expect(lobbyLines({}, { ...lobby, opensAt: 2000 }, 3000)).toEqual({
    line: "1 member · Loop",
    refusal: "Drivers only",
  });
});
