import { type Raw, text } from "@/lib/read";
import { isRelayEmail } from "./accounts.rules";

// Generates a first username and display name for members who sign in with a provider.

export const slugifyHandle = (words?: string | null) =>
  (words ?? "")
    .normalize("NFKD")
    .replace(/[\u0300-\u036f]/g, "")
    .toLowerCase()
    .replace(/[^a-z0-9._]/g, "")
    .replace(/^[._]+|[._]+$/g, "")
    .slice(0, 24);

const threeDigits = () => String(100 + Math.floor(Math.random() * 900));

export function deriveHandle(claims: Raw, suffix = threeDigits, existing = "") {
  const settled = existing.trim() || slugifyHandle(text(claims["custom:username"]));
  if (settled) return settled;
  const email = text(claims.email);
  const names = [text(claims.given_name), text(claims.name), isRelayEmail(email) ? "" : email.split("@")[0]];
  const slug = names.map(slugifyHandle).find((one) => one.length >= 2);
  return `${slug?.slice(0, 20) ?? "member"}${suffix()}`;
}

export function deriveDisplayName(claims: Raw, fallback: string) {
  const parts = [claims.given_name, claims.family_name].map((part) => text(part).trim()).filter(Boolean);
  return (text(claims.name).trim() || parts.join(" ")).slice(0, 60) || fallback;
}
