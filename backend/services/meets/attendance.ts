import { Hono } from "hono";
import { readJson, refuse } from "../../answers";
import { membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { findMeet } from "./access";

export const attendance = (world: World) =>
  new Hono().post("/:id", membersOnly(world), async (c) => {
    const meet = findMeet(world, c.req.param("id"));
    if (!meet) return refuse(c, 404, "NOT_FOUND", "This meet is gone.");
    const { action, isAttending } = await readJson(c);
    if (action !== "attend") return refuse(c, 400, "UNKNOWN_ACTION", "That can't be done here.");
    // Members speak for themselves, whomever the request names.
    const { memberId } = c.var;
    const going = meet.going.find((one) => one.memberId === memberId);
    if (isAttending === true && !going) meet.going.push({ memberId, createdAt: Date.now() });
    if (isAttending !== true && going) meet.going.splice(meet.going.indexOf(going), 1);
    return c.json({ success: true, isAttending: isAttending === true });
  });
