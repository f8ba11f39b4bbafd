import { clubCrestLetters } from "./clubs.rules";

test.each([
  ["", "ZV"],
  ["The Car Club", "TCC"],
  ["Boxer Club", "BO"],
  ["Élite Montréal", "EM"],
  ["north-east_late/night runs", "NEL"],
])("the crest of the club %j shows %s", (name, letters) => expect(clubCrestLetters(name)).toBe(letters));
