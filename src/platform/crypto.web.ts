import { toHex } from "@/lib/text";
export const randomBytes = (count: number) => crypto.getRandomValues(new Uint8Array(count));

export function randomId() {
  if (crypto.randomUUID) return crypto.randomUUID();
  // `crypto.randomUUID` exists only on https and localhost, and not on a phone that opens the development server by IP
  // address.
  const bytes = randomBytes(16);
  bytes[6] = ((bytes[6] ?? 0) & 0x0f) | 0x40;
  bytes[8] = ((bytes[8] ?? 0) & 0x3f) | 0x80;
  return toHex(bytes).replace(/^(.{8})(.{4})(.{4})(.{4})/, "$1-$2-$3-$4-");
}

export const sha256 = async (bytes: Uint8Array<ArrayBuffer>) =>
  new Uint8Array(await crypto.subtle.digest("SHA-256", bytes));
