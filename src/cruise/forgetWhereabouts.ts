import { listAccounts } from "@/identity/auth";
import { forgetPlaces } from "./places/places";
import { startZonesAfresh } from "./zones/zones";

/**
 * Deletes stored locations with a deleted account, since the phone's next owner must not see where its member lives and
 * drives. Private areas are shared by all accounts on the phone, so they are kept while there are others. Never
 * rejects.
 */
export async function forgetWhereabouts(sub: string) {
  const isLast = (await listAccounts()).every((account) => account.sub === sub);
  await Promise.allSettled([forgetPlaces(sub, isLast), isLast && startZonesAfresh()]);
}
