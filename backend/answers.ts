import type { Context } from "hono";
import type { ContentfulStatusCode } from "hono/utils/http-status";

/** An error response: `code` is for programs, `error` is a sentence to show. */
export const refuse = (c: Context, status: ContentfulStatusCode, code: string, error: string, details?: object) =>
  c.json({ success: false, code, error, message: error, details }, status);

export const readJson = async (c: Context): Promise<Record<string, unknown>> => {
  const body = await c.req.json().catch(() => null);
  return body && typeof body === "object" ? body : {};
};

/** The page size: what `?limit=` asks for, up to `most`. */
export const limitOf = (c: Context, usual: number, most = 100) =>
  Math.min(Math.max(1, Math.floor(Number(c.req.query("limit")) || usual)), most);

/**
 * The page of `all` that the request asks for. The query's `param` holds the offset at which it starts;
 * `next` is that value for the following page, or null after the last.
 */
export function pageOf<T>(c: Context, all: T[], { usual = 20, most = 100, param = "nextToken" } = {}) {
  const start = Math.max(0, Math.floor(Number(c.req.query(param))) || 0);
  const end = start + limitOf(c, usual, most);
  return { page: all.slice(start, end), next: end < all.length ? String(end) : null };
}

/** The world keeps times as numbers; clients get them as text. */
export const iso = (time: number) => new Date(time).toISOString();
