import { notifVisual } from "./visuals.rules";

test.each([
  [" Booking_Confirmed ", "calendar-outline", "green"],
  ["booking-moved", "calendar-outline", "orange"],
  ["bookings", "notifications-outline", "subtle"],
  ["constructor", "notifications-outline", "subtle"],
])("the type %j is drawn as %s in %s", (type, icon, tone) => {
  expect(notifVisual(type)).toEqual({ icon, tone });
});
