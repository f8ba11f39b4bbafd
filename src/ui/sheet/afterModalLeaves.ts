export const MODAL_SETTLE_MS = 450;

/** Between closing a sheet and opening another window or a page: a phone shows no window while one leaves. */
export const afterModalLeaves = () => new Promise<void>((go) => setTimeout(go, MODAL_SETTLE_MS));
