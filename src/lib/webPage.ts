import { ServiceError } from "./errors";
import { parseJson } from "./read";

const isWebPage = (answer: Response, body: string) =>
  /^\s*<(!doctype html|html|head|body)\b/i.test(body) ||
  (/^\s*</.test(body) && /html/i.test(answer.headers.get("Content-Type") ?? ""));

/** A web page with a success status comes from a gateway or a wrong address, and not from the service. */
export function refuseWebPage(answer: Response, body: string) {
  if (answer.ok && isWebPage(answer, body)) throw new ServiceError("BAD_GATEWAY", 502, "BAD_GATEWAY");
}

/**
 * Replaces `response.json()`: null for a body that isn't JSON or was truncated. Throws for a web page with a success
 * status.
 */
export async function jsonUnlessWebPage(answer: Response) {
  const body = await answer.text().catch(() => "");
  refuseWebPage(answer, body);
  return parseJson(body);
}
