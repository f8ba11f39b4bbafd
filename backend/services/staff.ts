// The services' own rules, apart from the app's: a wrong rule must not be wrong on both sides.

const inAnyOf = (allowed: string[]) => (groups: string[]) => groups.some((group) => allowed.includes(group));

/** Who moderates and administers. */
export const hasStaffGroup = inAnyOf(["Admins", "AdminPanel", "AdminEmployees", "VerifiedEmployee"]);

/** Who may use unfinished features and host for organizer pages. */
export const hasPreviewGroup = inAnyOf(["VerifiedEmployee", "Admin", "admin"]);
