import { when } from "./devices/sessions.rules";
import { notifVisual } from "./inbox/visuals.rules";
import { serverCopyNotes } from "./moderation/reports.rules";
import { alertHomeOf, describeMeetAlerts, normalizeMeetAlerts } from "./settings/meetAlerts.rules";
import { prefOn } from "./settings/notificationPrefs.rules";
import { staffAlertView, summaryLine } from "./staff/alerts.rules";
import { staffAdminUrl, targetAppHref, targetOf } from "./staff/links.rules";

test.each([
  [" Booking_Confirmed ", "calendar-outline", "green"],
  ["booking-moved", "calendar-outline", "orange"],
  ["bookings", "notifications-outline", "subtle"],
  ["constructor", "notifications-outline", "subtle"],
])("the type %j is drawn as %s in %s", (type, icon, tone) => {
  expect(notifVisual(type)).toEqual({ icon, tone });
});

test("a row inherits only while it has no value of its own", () => {
  const row = { key: "tips", inherits: "system" };
  expect([{}, { system: false }, { system: false, tips: null }].map((prefs) => prefOn(prefs, row))).toEqual([
    true,
    false,
    true,
  ]);
});

const ONTARIO = { homeLocation: { label: "Ontario", region: "Ontario", precision: "region", lat: 50, lng: -85 } };

test.each([
  [
    { scope: "Radius", radiusKm: "100" },
    { city: "Guelph", coordinates: { lat: 43, lng: -80 } },
    "Meets within 100 km of Guelph",
    false,
  ],
  [{ radiusKm: 30 }, ONTARIO, "Meets within 50 km of your home area", true],
  [{ scope: "province" }, ONTARIO, "Meets anywhere in Ontario", false],
  [{ scope: "province" }, null, "Meets anywhere in your province", true],
  [{ scope: "country" }, { preferences: { country: "U.S.A." } }, "Meets anywhere in the United States", false],
])("meet alerts %j at the home %j read %j", (stored, profile, sentence, needsHome) => {
  expect(describeMeetAlerts(normalizeMeetAlerts(stored), alertHomeOf(profile))).toMatchObject({ sentence, needsHome });
});

test.each([
  [89, "Active now"],
  [90, "2 min ago"],
  [3580, "1 hr ago"],
])("a session last used %i seconds ago reads %j", (seconds, words) => {
  expect(when(new Date(0).toISOString(), seconds * 1000)).toBe(words);
});

test("a report of an ownerless shop that was edited to nothing has both notes", () => {
  expect(serverCopyNotes({ contentType: "shop", snapshot: { editedTo: "" } })).toEqual([
    'Edited since: now reads ""',
    "Unclaimed listing: no owner account to ban",
  ]);
});

test.each([
  "http://zentrova.example/admin/a",
  "https://zentrova.example.evil.example/admin/a",
  "//zentrova.example/admin/a",
  "/admin",
  "/admin/a//b",
  "/admin/a#b",
  "/admin/../settings",
  "/admin/%2e%2e/settings",
])("%s is no admin link", (link) => {
  expect(staffAdminUrl(link)).toBeNull();
});

test("a staff alert shows its known facts first, and leaves out what it can't show", () => {
  const view = staffAlertView({
    type: "staff_alert",
    title: "Needs attention: Refund failed",
    actionUrl: "https://WWW.zentrova.example/admin/money?x=1#top",
    createdAt: "soon",
    createdAtTimestamp: 0,
    metadata: {
      category: "money",
      summary: true,
      count: 1,
      windowMinutes: 60,
      details: {
        buyerId: "b",
        amountCents: 12345,
        currency: "cad",
        threshold: 5,
        comparison: ">=",
        Bad: 1,
        nested: {},
      },
    },
  });
  expect(view).toMatchObject({
    title: "Refund failed",
    severity: "genuine",
    firedAt: "1970-01-01T00:00:00.000Z",
    adminUrl: "https://zentrova.example/admin/money?x=1",
  });
  expect(view?.rows.map(({ label, value }) => `${label}: ${value}`)).toEqual([
    "Threshold: >= 5",
    "Amount: 123.45 CAD",
    "Buyer ID: b",
  ]);
  expect(summaryLine(view?.summary ?? null)).toBe("This summary stands for 1 alert in the last hour.");
});

test.each([
  ["o~c~x", { id: "c~x", owner: "o" }],
  ["~c", undefined],
  ["o/c", undefined],
])("the vehicle target %s opens with %j", (id, params) => {
  expect(targetAppHref(targetOf({ type: "vehicle", id }))?.params).toEqual(params);
});
