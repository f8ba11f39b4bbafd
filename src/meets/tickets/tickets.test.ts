import { isPast, parseTicket } from "./held/heldTickets.rules";
import { readEventTicketList, readTicketInfo } from "./tickets.rules";

const held = (...entries: object[]) =>
  entries.flatMap((entry, index) => parseTicket({ id: `t${index}`, ...entry }) ?? []);

test("a pass counts as upcoming until the event's last day has ended in its time zone", () => {
  const days = [1, 2, 3].map((day) => ({ id: `d${day}`, date: `2030-06-0${day}` }));
  const events = { e: readTicketInfo({ multiDay: { days } }).multiDay ?? undefined };
  const event = { id: "e", date: "2030-06-01", timezone: "America/Toronto" };
  const tickets = held({ event, scope: "pass" }, { event, scope: "day", dayId: "d2" }, { event });
  const pastAt = (instant: string) => tickets.map((ticket) => isPast(ticket, events, Date.parse(instant)));
  expect(pastAt("2030-06-03T03:59:00Z")).toEqual([false, false, true]);
  expect(pastAt("2030-06-03T04:01:00Z")).toEqual([false, true, true]);
});

test("the host's list names a holder who deleted their account", () => {
  const { tickets } = readEventTicketList({ tickets: [{ ticketId: "t", userId: "0f3a", userName: null }] });
  expect(tickets[0]?.holderName).toBe("Former member");
});
