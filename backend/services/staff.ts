const STAFF_GROUPS = ["Admins", "AdminPanel", "AdminEmployees", "VerifiedEmployee"];

/** The services' own test, apart from the app's: a wrong rule must not be wrong on both sides. */
export const hasStaffGroup = (groups: string[]) => groups.some((group) => STAFF_GROUPS.includes(group));
