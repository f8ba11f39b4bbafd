import { hostMeetFlyer, hostMeetWhen } from "./hostMeet.rules";

test("what the card of a new meet says", () => {
  expect(hostMeetFlyer({ meet: { image: " " }, images: ["x", { url: "HTTPS://a/b.jpg" }] })).toBe("HTTPS://a/b.jpg");
  const weekly = { recurrenceType: "weekly", weeklyDays: ["Thursday", "tuesday", "x"] };
  expect(hostMeetWhen(weekly)).toBe("Every Tue, Thu");
});
