import { staffAdminUrl } from "./staffAlerts.rules";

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
