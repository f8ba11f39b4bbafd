// Two separate lists: the first opens screens under construction, the second moderation and administration.

const CONSTRUCTION_GROUPS = ["VerifiedEmployee", "Admin", "admin"];
export const STAFF_GROUPS = ["Admins", "AdminPanel", "AdminEmployees", "VerifiedEmployee"];

const anyOf = (wanted: string[]) => (groups: string[]) => groups.some((group) => wanted.includes(group));

export const hasConstructionAccess = anyOf(CONSTRUCTION_GROUPS);
export const hasAdminAccess = anyOf(STAFF_GROUPS);
