import { randomInt, randomUUID } from "node:crypto";
import type { Account, Mail, World } from "../../world/world";

const MINUTE = 60_000;
const CODES_AN_HOUR = 5;
const TRIES = 5;

const SUBJECTS: Record<Mail["use"], string> = {
  "sign-up": "Your confirmation code",
  password: "Reset your password",
  "sign-in": "Your sign-in code",
};

/** "Mails" a code, which replaces earlier ones for the same use. False when too many were asked for. */
export function mailCode(world: World, { email }: Account, use: Mail["use"]) {
  const now = Date.now();
  const earlier = world.mail.filter((mail) => mail.to === email && mail.use === use);
  if (earlier.filter(({ sentAt }) => sentAt > now - 60 * MINUTE).length >= CODES_AN_HOUR) return false;

  for (const mail of earlier) mail.used = true;
  const code = String(randomInt(1_000_000)).padStart(6, "0");
  const minutes = use === "sign-in" ? 3 : 15;
  const mail = { id: randomUUID(), to: email, subject: SUBJECTS[use], code, use, tries: 0, used: false };
  world.mail.push({ ...mail, sentAt: now, expiresAt: now + minutes * MINUTE });
  return true;
}

/** Accepts a code once. Each wrong try counts toward its limit. */
export function tryCode(world: World, email: string, use: Mail["use"], code: string) {
  const mail = world.mail.find((one) => one.to === email && one.use === use && !one.used);
  if (!mail || mail.expiresAt <= Date.now()) return "expired";
  if (mail.tries >= TRIES) return "too many";
  mail.tries += 1;
  if (mail.code !== code) return "wrong";
  mail.used = true;
  return "right";
}
