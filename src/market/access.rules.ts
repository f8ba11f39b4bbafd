import { hasConstructionAccess } from "@/identity/staff.rules";

/** The marketplace isn't open to everyone yet. */
export const marketplaceAllowed = hasConstructionAccess;

/** @public For whoever opens the marketplace: the gate itself goes by the account's groups alone. */
export const MARKETPLACE_OPEN = false;
/** @public */
export const MARKETPLACE_CLOSED_CODE = "MARKETPLACE_COMING_SOON";
