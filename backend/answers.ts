import type { Context } from "hono";
import type { ContentfulStatusCode } from "hono/utils/http-status";

/** A failure as the clients read it: a code for them, a sentence for people. */
export const refuse = (c: Context, status: ContentfulStatusCode, code: string, error: string, details?: object) =>
  c.json({ success: false, code, error, message: error, details }, status);

export const readJson = async (c: Context): Promise<Record<string, unknown>> => {
  const body = await c.req.json().catch(() => null);
  return body && typeof body === "object" ? body : {};
};
