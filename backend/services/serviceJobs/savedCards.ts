import { Hono } from "hono";
import { membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { beginIntent } from "../cards";

/** The saved cards for bookings. The payments service lists the same ones in the settings. */
export function savedCards(world: World) {
  const cardsOf = (id: string) => world.savedCards.filter(({ memberId }) => memberId === id);
  return new Hono()
    .get("/payment-methods", membersOnly(world), (c) => {
      const paymentMethods = cardsOf(c.var.memberId)
        .sort((one, other) => Number(other.isDefault) - Number(one.isDefault))
        .map(({ id, card }) => ({
          id,
          brand: card.brand,
          last4: card.last4,
          expMonth: card.exp_month,
          expYear: card.exp_year,
        }));
      return c.json({ success: true, paymentMethods });
    })
    .post("/setup-intent", membersOnly(world), (c) => {
      const { memberId } = c.var;
      const intent = beginIntent(world, "seti");
      intent.onSucceeded = () => {
        const { payment_method: id, card } = intent;
        if (id && card) world.savedCards.push({ id, memberId, card, isDefault: cardsOf(memberId).length === 0 });
      };
      return c.json({ success: true, clientSecret: intent.client_secret, setupIntentId: intent.id });
    });
}
