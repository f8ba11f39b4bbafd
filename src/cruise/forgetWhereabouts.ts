import { listAccounts } from "@/identity/auth";
import { forgetPlaces } from "./places/places";
import { startZonesAfresh } from "./zones/zones";

/**
 * For a deleted account: where its member lives and drives must not reach the phone's next owner. Private areas belong
 * to all accounts of a phone, so they stay with the others. Never fails.
 */
export async function forgetWhereabouts(sub: string) {
  const isLast = (await listAccounts()).every((account) => account.sub === sub);
  await Promise.allSettled([forgetPlaces(sub, isLast), isLast && startZonesAfresh()]);
}
