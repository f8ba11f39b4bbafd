import { checkJobDraft } from "./postJob.rules";

test.each([
  [{ title: " Rust " }, "Give it a short title shops can scan."],
  [{ description: "Fourteen chars " }, "Say a bit more — what it does, when it started."],
  [{ car: undefined }, "Add a vehicle to your garage first — shops need to know what it is."],
  [{}, expect.objectContaining({ vehicle: { vehicleId: "c", make: "Saab", model: "900" } })],
])("the job draft with %j gives %j", (change, result) => {
  const car = { id: "c", make: { name: "Saab" }, model: "900" };
  const draft = { category: "bodywork", urgency: "today", title: "Rusty", description: "Fifteen letters", car };
  expect(checkJobDraft({ ...draft, ...change }, { urls: [], uploading: false })).toEqual(result);
});
