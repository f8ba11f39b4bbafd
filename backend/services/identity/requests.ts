import { settings } from "../../settings";
import type { Account, Mail, World } from "../../world/world";
import { mailCode, tryCode } from "./codes";

/** An error as the real provider reports it. */
export class Refusal extends Error {
  constructor(
    readonly type: string,
    message: string,
  ) {
    super(message);
  }
}

export type Body = Record<string, unknown>;
export type Call = { world: World; body: Body; device: string };

const tooMany = () => new Refusal("LimitExceededException", "Attempt limit exceeded, please try after some time.");

/** A required text of the request, by its path in the body. */
export function need(body: Body, ...path: string[]): string {
  let value: unknown = body;
  for (const name of path) value = (value as Body | undefined)?.[name];
  if (typeof value === "string" && value) return value;
  if (path.length > 1) throw new Refusal("InvalidParameterException", `Missing required parameter ${path.at(-1)}`);
  const name = path[0]?.replace(/^./, (letter) => letter.toLowerCase());
  throw new Refusal(
    "InvalidParameterException",
    `1 validation error detected: Value at '${name}' failed to satisfy constraint: Member must not be null`,
  );
}

export function checkClient(body: Body) {
  const clientId = need(body, "ClientId");
  if (clientId === settings.clientId) return;
  throw new Refusal("ResourceNotFoundException", `User pool client ${clientId} does not exist.`);
}

export function checkPassword(password: string) {
  if (password.length >= 8) return;
  throw new Refusal("InvalidPasswordException", "Password did not conform with policy: Password not long enough");
}

export const findAccount = (world: World, name: string) =>
  world.accounts.find(({ id, email }) => id === name || email === name.toLowerCase());

export const delivery = (email: string) => ({
  AttributeName: "email",
  DeliveryMedium: "EMAIL",
  Destination: email.replace(/^(.)[^@]*@(.).*$/, "$1***@$2***"),
});

export function sendCode(world: World, account: Account, use: Mail["use"]) {
  if (!mailCode(world, account, use)) throw tooMany();
}

export function checkCode(world: World, account: Account | undefined, use: Mail["use"], code: string) {
  const result = account ? tryCode(world, account.email, use, code) : "expired";
  if (result === "expired") {
    throw new Refusal("ExpiredCodeException", "Invalid code provided, please request a code again.");
  }
  if (result === "too many") throw tooMany();
  if (result === "wrong") {
    throw new Refusal("CodeMismatchException", "Invalid verification code provided, please try again.");
  }
}
