import { readEventTicketList } from "../../tickets/tickets.rules";
import { attendeesCsv, refundCheck } from "./hostTickets.rules";

const sold = (...tickets: object[]) =>
  readEventTicketList({ tickets: tickets.map((one) => ({ ticketId: "t", ...one })) }).tickets;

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
