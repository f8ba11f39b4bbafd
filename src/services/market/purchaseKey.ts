import { parseJson, record } from "@/lib/read";
import { read, write } from "@/platform/secureStore";

/** Where a member's interrupted purchase is stored. Every start of the app looks there. */
export const purchaseKey = (memberId: string | null | undefined) => `zv.pendingPurchase.${memberId}.v1`;

/** For a member who signs out. The rest stays, so that their next sign-in finishes the purchase. */
export async function forgetPaymentSecret(memberId: string) {
  const key = purchaseKey(memberId);
  const { clientSecret, ...purchase } = record(parseJson(await read(key).catch(() => null)));
  if (clientSecret) await write(key, JSON.stringify(purchase));
}
