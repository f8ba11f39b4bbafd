import { hasConstructionAccess } from "@/identity/staff.rules";

/** The marketplace is currently open to staff only. */
export const marketplaceAllowed = hasConstructionAccess;

/** @public Documents that the marketplace isn't open yet. Access depends on `marketplaceAllowed` alone. */
export const MARKETPLACE_OPEN = false;
/** @public */
export const MARKETPLACE_CLOSED_CODE = "MARKETPLACE_COMING_SOON";
