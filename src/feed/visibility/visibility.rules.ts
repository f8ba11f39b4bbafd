/** The options for who may see a post. */
export const POST_VISIBILITIES = ["PUBLIC", "FRIENDS", "PRIVATE"] as const;
export type PostVisibility = (typeof POST_VISIBILITIES)[number];

export const VISIBILITY_LABEL = { PUBLIC: "Public", FRIENDS: "Friends", PRIVATE: "Only me" } as const;
export const VISIBILITY_HINT = {
  PUBLIC: "Anyone on Zentrova",
  FRIENDS: "People you follow who follow you back, and anyone you tag",
  PRIVATE: "Only you",
} as const;
export const VISIBILITY_ICON = {
  PUBLIC: "globe-outline",
  FRIENDS: "people-outline",
  PRIVATE: "lock-closed-outline",
} as const;

const STORED: Record<string, PostVisibility> = {
  PUBLIC: "PUBLIC",
  EVERYONE: "PUBLIC",
  FRIENDS: "FRIENDS",
  FRIENDS_ONLY: "FRIENDS",
  FOLLOWERS_ONLY: "FRIENDS",
  MUTUALS: "FRIENDS",
};

/** An unknown value counts as private. */
export function normalizeVisibility(value: unknown): PostVisibility {
  if (value === undefined || value === null || value === "") return "PUBLIC";
  const name =
    typeof value === "string"
      ? value
          .trim()
          .toUpperCase()
          .replace(/[\s-]+/g, "_")
      : "";
  return Object.hasOwn(STORED, name) ? (STORED[name] ?? "PRIVATE") : "PRIVATE";
}

/** The badge for posts that aren't public, which only their author sees. */
export function visibilityMarkFor(value: unknown, isMine: boolean) {
  const visibility = normalizeVisibility(value);
  return isMine && visibility !== "PUBLIC" ? visibility : null;
}
