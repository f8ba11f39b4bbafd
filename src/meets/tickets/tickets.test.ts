import { attendeesCsv, refundCheck } from "../hosting/console/hostTickets.rules";
import { locationGateOf, lockedDetail, revealAtInputs } from "../locationGate.rules";
import { claimToken, offerDate } from "./claim/claim.rules";
import { groupTickets, isPast, parseTicket } from "./held/heldTickets.rules";
import { qtyDown, qtyUp, ticketQtyBounds } from "./quantity.rules";
import { readEventTicketList, readTicketInfo } from "./tickets.rules";

const held = (...entries: object[]) =>
  entries.flatMap((entry, index) => parseTicket({ id: `t${index}`, ...entry }) ?? []);
const sold = (...tickets: object[]) =>
  readEventTicketList({ tickets: tickets.map((one) => ({ ticketId: "t", ...one })) }).tickets;

test("a pass counts as upcoming until the event's last day has ended in its time zone", () => {
  const days = [1, 2, 3].map((day) => ({ id: `d${day}`, date: `2030-06-0${day}` }));
  const events = { e: readTicketInfo({ multiDay: { days } }).multiDay ?? undefined };
  const event = { id: "e", date: "2030-06-01", timezone: "America/Toronto" };
  const tickets = held({ event, scope: "pass" }, { event, scope: "day", dayId: "d2" }, { event });
  const pastAt = (instant: string) => tickets.map((ticket) => isPast(ticket, events, Date.parse(instant)));
  expect(pastAt("2030-06-03T03:59:00Z")).toEqual([false, false, true]);
  expect(pastAt("2030-06-03T04:01:00Z")).toEqual([false, true, true]);
});

test("a pass used on the first day stays upcoming for the next one, and can't be transferred", () => {
  const events = {
    e: readTicketInfo({ multiDay: { days: [{ id: "d1" }], endDate: "2030-06-02" } }).multiDay ?? undefined,
  };
  const sent = { eventId: "e", eventDate: "2030-06-01", scope: "pass", redeemedAt: "2030-06-01T14:05:00Z" };
  const [saturday, sunday] = held({ ...sent, status: "used", isRedeemed: true }, { ...sent, status: "active" });
  const now = Date.parse("2030-06-01T20:00:00Z");
  expect([saturday, sunday].map((one) => one && [isPast(one, events, now), one.transferable])).toEqual([
    [false, false],
    [false, false],
  ]);
});

test("the day tickets and passes of an event share one card, at the position of the first", () => {
  const groups = groupTickets(held({ eventId: "e", scope: "day" }, { eventId: "e" }, { eventId: "e", scope: "pass" }));
  expect(groups.map(({ tickets }) => tickets.map(({ id }) => id))).toEqual([["t0", "t2"], ["t1"]]);
});

test("quantities keep to a tier's limits", () => {
  expect(ticketQtyBounds({ maxPerCustomer: 4 }, null)).toEqual({ min: 1, max: 4 });
  expect(ticketQtyBounds({ minPerOrder: 4 }, 3)).toEqual({ min: 4, max: 0 });
  expect([qtyUp(0, { min: 2, max: 5 }), qtyUp(5, { min: 2, max: 5 }), qtyDown(2, { min: 2, max: 5 })]).toEqual([
    2, 5, 0,
  ]);
});

test("the export quotes every cell and disables formulas", () => {
  const tickets = sold({
    userName: '=HYPERLINK("x")',
    tierName: "Zoë, row\n2",
    scope: "pass",
    vehicle: { label: "+1" },
  });
  expect(attendeesCsv(tickets, [{ id: "d", date: "2030-06-01" }]).replace(/^.*\n/, "")).toBe(
    `"","t","'=HYPERLINK(""x"")","","","Zoë, row\n2","active","No","","Pass","","'+1"`,
  );
});

test("only paid, unused tickets that still belong to their buyer can be refunded", () => {
  const others = [
    { status: "refunded" },
    { isRedeemed: true },
    { transferredAt: "then" },
    { cancelRefundState: "failed" },
    { price: 0 },
  ];
  expect(sold(...others.map((one) => ({ price: 5, ...one }))).some((one) => refundCheck(one).ok)).toBe(false);
  expect(sold({ price: 19.996 }).map(refundCheck)).toEqual([{ ok: true, amount: 20 }]);
});

test("a claim link's token is validated, and a date without a time is a calendar day", () => {
  expect(claimToken([" t1%2Ea.12345678 ", "other"])).toBe("t1.a.12345678");
  expect(claimToken("t1.a.short")).toBeNull();
  expect(offerDate("2025-06-14")).toBe("Saturday, June 14, 2025");
});

test("a scheduled reveal is described, and its time is in the meet's time zone", () => {
  const details = [["rsvp", "invite"], ["ticket"]].map((unlockBy) => {
    const gate = locationGateOf({ locationGate: { reason: "scheduled", unlockBy } });
    return gate && lockedDetail(gate).split("Then: ")[1];
  });
  expect(details).toEqual([
    "RSVP or be invited by the host to see the exact spot.",
    "get a ticket to see the exact spot.",
  ]);
  expect(revealAtInputs("2025-07-02T04:00:00Z", "America/Toronto")).toEqual({ date: "2025-07-02", time: "00:00" });
  expect(revealAtInputs("never", "America/Toronto")).toEqual({ date: "", time: "" });
});
