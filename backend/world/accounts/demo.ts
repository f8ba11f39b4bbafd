import { hashPassword } from "../../passwords";
import { accounts } from "../people";
import type { AccountRecords } from "./records";

const PASSWORD = "demo";
let passwordHash = "";

export function accountsDemo(now: number): AccountRecords {
  passwordHash ||= hashPassword(PASSWORD);
  return { accounts: accounts(now, passwordHash), sessions: [], mail: [], uploads: [] };
}
