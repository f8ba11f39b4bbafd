import type { Context } from "hono";
import type { Raw } from "@/lib/read";
import type { Meet, World } from "../../world/world";

/** A POST by a signed-in member. `memberId` comes from their token, whatever the body says. */
export type RootRequest = { c: Context; world: World; memberId: string; body: Raw };

/** A POST about a meet that the member may see. The action checks any further right itself. */
export type MeetRequest = RootRequest & { meet: Meet };

/** Handlers by the body's `action`. */
export type Actions<Request> = Record<string, (request: Request) => Response | Promise<Response>>;

/** Clients read some fields under `data` and others at the top level, so both carry them. */
export const reply = (c: Context, data: object) => c.json({ success: true, ...data, data });
