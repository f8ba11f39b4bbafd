// Until notifications are pushed, there is nothing to register for and nothing to offer.
export function initPush() {}
export const shouldOfferPush = async () => false;
export async function markPushOffered() {}
