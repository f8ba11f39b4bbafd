import { requestView } from "./request.rules";
import { applicationLine } from "./review.rules";

test("a request shows that its car has changed and that the list of mods is incomplete", () => {
  const car = { submitted: { make: "Saab" }, current: { make: "Volvo", modLevel: 0, mods: ["Turbo"], modCount: 2 } };
  expect(requestView({ application: { status: "rejected" }, car })).toMatchObject({
    status: "DECLINED",
    tone: "unknown",
    car: { title: "Volvo", facts: "Mod level 0", mods: "Mods: Turbo…", change: expect.stringContaining("Saab") },
  });
  expect(requestView({})).toBeNull();
  expect(applicationLine({ vehicleMake: " ", participationType: "meets-only" })).toBe("No car · Meets only");
});
