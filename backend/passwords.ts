import { randomBytes, scryptSync, timingSafeEqual } from "node:crypto";

export function hashPassword(password: string, salt = randomBytes(16).toString("hex")) {
  return `${salt}:${scryptSync(password, salt, 32).toString("hex")}`;
}

/** Takes as long for someone who has no password as for someone who has. */
export function passwordFits(password: string, hash = ":") {
  const [salt = "", wanted = ""] = hash.split(":");
  const found = Buffer.from(hashPassword(password, salt).split(":")[1] ?? "", "hex");
  const expected = Buffer.from(wanted, "hex");
  return found.length === expected.length && timingSafeEqual(found, expected);
}
