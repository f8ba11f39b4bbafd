import { createHash } from "node:crypto";
import { idOf } from "../ids";
import { meetId } from "../meets/plan";
import { memberId } from "../people";
import type { Attendance, CoreWorld, Meet } from "../world";
import type { PaymentRecords, Ticket, TicketOrder } from "./records";

const HOUR = 3_600_000;
const CONCOURS = "Lakeshore Concours";

/** The transfer link of Priya's ticket. */
export const DEMO_CLAIM_TOKEN = `t1.demo.${idOf("link of priya")}`;

export const transferHashOf = (token: string) => createHash("sha256").update(token).digest("hex");

/** The tickets for a guest's place at a demo meet. Guests who bring a car have the first tier. */
function ticketOf(world: CoreWorld, meet: Meet, place: Attendance, id: string): Ticket[] {
  const car = world.cars.find((one) => one.id === place.carIds[0]);
  const tier = meet.ticketing?.tiers.at(car ? 0 : -1);
  if (!tier) return [];
  return [
    {
      id,
      orderId: idOf(`order ${id}`),
      meetId: meet.id,
      holderId: place.memberId,
      tierId: tier.id,
      price: tier.price,
      fee: Math.round(tier.price * 0.06),
      vehicle: car && { carId: car.id, year: car.year, make: car.make, model: car.model },
      number: `ZT-${id.slice(0, 8).toUpperCase()}`,
      qrCode: `zt_${idOf(`code ${id}`)}`,
      redeemedAt: place.checkIn?.createdAt,
      createdAt: Math.min(place.createdAt, world.now - HOUR),
    },
  ];
}

const orderOf = ({ orderId, meetId, holderId, createdAt }: Ticket): TicketOrder => ({
  id: orderId,
  meetId,
  buyerId: holderId,
  extras: [],
  createdAt,
});

function ticketsDemo(world: CoreWorld) {
  const tickets = world.meets.flatMap((meet) => {
    const places = new Map(meet.going.flatMap((place) => (place.ticketId ? [[place.ticketId, place] as const] : [])));
    return [...places].flatMap(([id, place]) => ticketOf(world, meet, place, id));
  });
  const ticketOrders = tickets.map(orderOf);
  const held = (title: string, name: string) => {
    const ticket = tickets.find((one) => one.meetId === meetId(title) && one.holderId === memberId(name));
    const order = ticketOrders.find(({ id }) => id === ticket?.orderId);
    if (!ticket || !order) throw new Error(`${name} has no ticket to ${title}`);
    return { ticket, order };
  };

  // Samira bought a second ticket and gave it to Amara.
  const gift = held(CONCOURS, "amara");
  gift.order.buyerId = memberId("samira");
  gift.ticket.transferredAt = world.now - 5 * HOUR;
  held(CONCOURS, "dario").order.refundRefusal = "The buyer's bank didn't answer.";
  held(CONCOURS, "priya").ticket.transferHash = transferHashOf(DEMO_CLAIM_TOKEN);
  return { tickets, ticketOrders };
}

export function paymentsDemo(world: CoreWorld): PaymentRecords {
  const marit = memberId("marit");
  const card = (brand: string, last4: string, isDefault: boolean) => ({
    id: `pm_${idOf(`card ${last4}`)}`,
    memberId: marit,
    card: { brand, last4, exp_month: 8, exp_year: new Date(world.now).getFullYear() + 2 },
    isDefault,
  });
  const fields = {
    firstName: "Marit",
    lastName:
      world.members
        .find(({ id }) => id === marit)
        ?.name.split(" ")
        .at(-1) ?? "",
    address: "14 Ashdale Ave",
    city: "Toronto",
    state: "ON",
    zipCode: "M4L 2Y7",
    country: "Canada",
  };
  return {
    ...ticketsDemo(world),
    refundJobs: [],
    payoutAccounts: ["marit", "andre", "samira", "imani", "viktor"].map((name) => ({ id: memberId(name) })),
    savedCards: [card("visa", "4242", true), card("mastercard", "4444", false)],
    savedAddresses: [{ id: idOf("address marit"), memberId: marit, fields, isDefault: true }],
  };
}
