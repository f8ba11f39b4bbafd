import { randomUUID } from "node:crypto";
import { type Context, Hono } from "hono";
import { trimmed } from "@/lib/read";
import { cutText } from "@/lib/text";
import { readJson, refuse } from "../../answers";
import { membersOnly } from "../../tokens";
import type { SavedAddress, World } from "../../world/world";
import { canBePaidOut } from "./tickets";

// A member's payout status, saved cards and saved addresses.

const ADDRESS_FIELDS = [
  "firstName",
  "lastName",
  "address",
  "apartment",
  "city",
  "state",
  "zipCode",
  "country",
  "phone",
];

type Saved = { id: string; memberId: string; isDefault: boolean };

const ownOf = <T extends Saved>(all: T[], memberId: string) => all.filter((one) => one.memberId === memberId);

const findOwn = <T extends Saved>(all: T[], memberId: string, id: string) =>
  ownOf(all, memberId).find((one) => one.id === id);

function makeDefault(all: Saved[], chosen: Saved) {
  for (const one of ownOf(all, chosen.memberId)) one.isDefault = one === chosen;
}

/** Deletes an entry. If it was the default, the oldest remaining one becomes the default. */
function remove(c: Context, all: Saved[], gone: Saved | undefined) {
  if (!gone) return notSaved(c);
  all.splice(all.indexOf(gone), 1);
  const [next] = ownOf(all, gone.memberId);
  if (gone.isDefault && next) makeDefault(all, next);
  return c.json({ success: true });
}

const notSaved = (c: Context) => refuse(c, 404, "NOT_FOUND", "That isn't saved any more.");
const showAddress = ({ id, fields, isDefault }: SavedAddress) => ({ ...fields, addressId: id, isDefault });

export const billing = (world: World) =>
  new Hono()
    .get("/connect/status", membersOnly(world), (c) =>
      c.json({ success: true, payoutsReady: canBePaidOut(world, c.var.memberId) }),
    )
    .get("/addresses", membersOnly(world), (c) =>
      c.json({ success: true, addresses: ownOf(world.savedAddresses, c.var.memberId).map(showAddress) }),
    )
    .post("/addresses", membersOnly(world), async (c) => {
      const { memberId } = c.var;
      const body = await readJson(c);
      const fields = Object.fromEntries(ADDRESS_FIELDS.map((name) => [name, cutText(trimmed(body[name]), 200)]));
      if (!fields.address || !fields.city)
        return refuse(c, 400, "BAD_ADDRESS", "An address needs a street and a city.");
      const isFirst = ownOf(world.savedAddresses, memberId).length === 0;
      const address = { id: randomUUID(), memberId, fields, isDefault: false };
      world.savedAddresses.push(address);
      if (isFirst || body.isDefault === true) makeDefault(world.savedAddresses, address);
      return c.json({ success: true, address: showAddress(address) }, 201);
    })
    .delete("/addresses/:id", membersOnly(world), (c) =>
      remove(c, world.savedAddresses, findOwn(world.savedAddresses, c.var.memberId, c.req.param("id"))),
    )
    .get("/payment-methods", membersOnly(world), (c) => {
      const cards = ownOf(world.savedCards, c.var.memberId);
      return c.json({ success: true, payment_methods: cards.map(({ memberId, ...shown }) => shown) });
    })
    .put("/payment-methods/:id", membersOnly(world), async (c) => {
      const { isDefault } = await readJson(c);
      const card = findOwn(world.savedCards, c.var.memberId, c.req.param("id"));
      if (!card) return notSaved(c);
      if (isDefault === true) makeDefault(world.savedCards, card);
      return c.json({ success: true });
    })
    .delete("/payment-methods/:id", membersOnly(world), (c) =>
      remove(c, world.savedCards, findOwn(world.savedCards, c.var.memberId, c.req.param("id"))),
    );
