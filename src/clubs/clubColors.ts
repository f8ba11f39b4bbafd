/** The colour of clubs with dues. */
export const CLUB_GOLD = "#f5b942";
export const CLUB_GOLD_TINT = "rgba(245,185,66,0.12)";
export const CLUB_GOLD_BORDER = "rgba(245,185,66,0.5)";
export const CLUB_NAVY = "#0b1f3a";
