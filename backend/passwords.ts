import { randomBytes, scryptSync, timingSafeEqual } from "node:crypto";

export function hashPassword(password: string, salt = randomBytes(16).toString("hex")) {
  return `${salt}:${scryptSync(password, salt, 32).toString("hex")}`;
}

/** Takes equally long without a hash, so that the time doesn't tell whether an account has a password. */
export function passwordFits(password: string, hash = ":") {
  const [salt = "", wanted = ""] = hash.split(":");
  const found = Buffer.from(hashPassword(password, salt).split(":")[1] ?? "", "hex");
  const expected = Buffer.from(wanted, "hex");
  return found.length === expected.length && timingSafeEqual(found, expected);
}
