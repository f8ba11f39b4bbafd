import { hostMeetFlyer, hostMeetWhen } from "./hostMeet.rules";

test("the feed card of a new meet shows its first valid picture and its weekdays", () => {
  expect(hostMeetFlyer({ meet: { image: " " }, images: ["x", { url: "HTTPS://a/b.jpg" }] })).toBe("HTTPS://a/b.jpg");
  const weekly = { recurrenceType: "weekly", weeklyDays: ["Thursday", "tuesday", "x"] };
  expect(hostMeetWhen(weekly)).toBe("Every Tue, Thu");
});
