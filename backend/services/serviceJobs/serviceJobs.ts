import { Hono } from "hono";
import type { World } from "../../world/world";
import { appointments } from "./appointments";
import { board } from "./board";
import { bookings } from "./bookings";
import { calendarFeed } from "./calendar";
import { jobs } from "./jobs";
import { savedCards } from "./savedCards";
import { slots } from "./slots";

/** Bookings and other work by shops, from the customer's side. Shops use the web site. */
export const serviceJobs = (world: World) =>
  new Hono()
    .route("/shop-availability", slots(world))
    .route("/service-board", board(world))
    .route("/group-buys", savedCards(world))
    .route("/calendar", calendarFeed(world))
    .route("/service-jobs", bookings(world))
    .route("/service-jobs", appointments(world))
    .route("/service-jobs", jobs(world));
