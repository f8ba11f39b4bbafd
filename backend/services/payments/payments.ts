import { Hono } from "hono";
import type { World } from "../../world/world";
import { affiliate } from "../market/items";
import { buyerOrders } from "../market/orders";
import { purchases } from "../market/purchases";
import { billing } from "./billing";
import { checkoutPages } from "./checkout";
import { ticketGate } from "./gate";
import { continueRefundJobs, refunds } from "./refunds";
import { ticketSales } from "./sales";
import { heldTickets } from "./transfers";

/** The payments service: tickets, orders and saved cards, each a topic mounted here. */
export const payments = (world: World) =>
  new Hono()
    .basePath("/api/payments")
    .use((_, next) => {
      continueRefundJobs(world);
      return next();
    })
    .route("/", checkoutPages(world))
    .route("/", ticketSales(world))
    .route("/", ticketGate(world))
    .route("/", heldTickets(world))
    .route("/", refunds(world))
    .route("/", purchases(world))
    .route("/", buyerOrders(world))
    .route("/affiliate", affiliate(world))
    .route("/", billing(world));
