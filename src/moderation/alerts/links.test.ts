import { targetAppHref, targetOf } from "./links.rules";

test.each([
  ["o~c~x", { id: "c~x", owner: "o" }],
  ["~c", undefined],
  ["o/c", undefined],
])("the vehicle target %s opens with %j", (id, params) => {
  expect(targetAppHref(targetOf({ type: "vehicle", id }))?.params).toEqual(params);
});
