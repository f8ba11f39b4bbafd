import { appointmentControls, appointmentMinutes, rescheduleDays } from "./appointments.rules";

const inHours = (hours: number) => new Date(hours * 3_600_000).toISOString();

test.each([
  [
    { status: "scheduled", scheduledStartAt: inHours(25) },
    { manage: true, insideWindow: false },
  ],
  [
    { status: "scheduled", scheduledStartAt: inHours(23) },
    { manage: true, insideWindow: true },
  ],
  [
    { status: "awaiting_shop_confirm", scheduledStartAt: inHours(1) },
    { manage: true, insideWindow: false },
  ],
  [
    { status: "scheduled", scheduledStartAt: inHours(30), appointmentConfirmationStatus: "alternative_proposed" },
    { manage: false, proposal: null },
  ],
])("the appointment of %j allows %j", (job, controls) => {
  expect(appointmentControls(job, 0)).toMatchObject(controls);
});

test("an appointment lasts at least 15 minutes, and 60 without an end", () => {
  const scheduledStartAt = inHours(2);
  expect([{ scheduledStartAt, scheduledEndAt: inHours(1) }, { scheduledStartAt }].map(appointmentMinutes)).toEqual([
    15, 60,
  ]);
});

test("rescheduling offers 7 days of 8 slots, never the current time", () => {
  const slots = Array.from({ length: 9 * 24 }, (_, hour) => ({ startAt: inHours(hour) }));
  const days = rescheduleDays(slots, "1970-01-01T00:00:00Z", (at) => at.slice(0, 10));
  expect(days.map((day) => day.slots.length)).toEqual([8, 8, 8, 8, 8, 8, 8]);
  expect(days[0]?.slots[0]).toEqual({ startAt: inHours(1) });
});
