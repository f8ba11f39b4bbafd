import { staffAdminUrl, targetAppHref, targetOf } from "./links.rules";

test.each([
  "http://zentrova.example/admin/a",
  "https://zentrova.example.evil.example/admin/a",
  "//zentrova.example/admin/a",
  "/admin",
  "/admin/a//b",
  "/admin/a#b",
  "/admin/../settings",
  "/admin/%2e%2e/settings",
])("%s is not accepted as an admin link", (link) => {
  expect(staffAdminUrl(link)).toBeNull();
});

test.each([
  ["o~c~x", { id: "c~x", owner: "o" }],
  ["~c", undefined],
  ["o/c", undefined],
])("the vehicle target %s opens with %j", (id, params) => {
  expect(targetAppHref(targetOf({ type: "vehicle", id }))?.params).toEqual(params);
});
