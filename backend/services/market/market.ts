import { Hono } from "hono";
import type { World } from "../../world/world";
import { cart } from "./cart";
import { feelers } from "./feelers";
import { items } from "./items";
import { offers } from "./offers";
import { escrow, sales, tracking } from "./orders";

/** The marketplace's services. Purchases and the buyer's orders are mounted in the payments service. */
export const marketplace = (world: World) =>
  new Hono()
    .route("/market", items(world))
    .route("/market", sales(world))
    .route("/offers/offers", offers(world))
    .route("/cart/cart", cart(world))
    .route("/escrow/escrow", escrow(world))
    .route("/shipping/shipping", tracking(world))
    .route("/feelers", feelers(world));
