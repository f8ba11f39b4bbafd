import { hasConstructionAccess } from "@/identity/staff.rules";

/** The marketplace isn't open to everyone yet. */
export const marketplaceAllowed = hasConstructionAccess;
