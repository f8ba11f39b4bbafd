import { clubEventAction, eventPriceLine } from "./events.rules";

const HOSTED = "Full event · schedule, tickets and RSVP inside";

test.each([
  [{ price: "1500" }, false, "Free for members", "rsvp"],
  [{ price: 1500, currency: "cad" }, false, "$15.00 · ticket via the club", "buy"],
  [{ price: 1999, currency: "eur" }, true, "EUR 19.99 · ticket via the club", "ticketHeld"],
  [{ price: 1999, status: "cancelled" }, true, "Cancelled", "none"],
  [{ hostedMeet: true, sourceMeetId: 7, status: "cancelled" }, false, HOSTED, "hosted"],
  [{ hostedMeet: true, price: 1999 }, false, HOSTED, "rsvp"],
])("the event %j, attending: %s", (event, going, line, action) => {
  expect([eventPriceLine(event), clubEventAction(event, going)]).toEqual([line, action]);
});
