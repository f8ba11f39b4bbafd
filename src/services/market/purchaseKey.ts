/** Where a member's interrupted purchase is stored. Every start of the app looks there. */
export const purchaseKey = (memberId: string | null | undefined) => `zv.pendingPurchase.${memberId}.v1`;
