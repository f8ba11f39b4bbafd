const firstLetters = (words: string[]) =>
  words
    .slice(0, 2)
    .map((word) => Array.from(word)[0] ?? "")
    .join("")
    .toUpperCase() || "?";

/** Up to two initials of a name or handle: "Nia (@nia) Okoro" and "@nia_okoro" give "NO". */
export const initialsOf = (text: string | null | undefined) =>
  firstLetters(
    (text ?? "")
      .replace(/\(\s*@[^)]*\)/g, " ")
      .replace(/^@/, "")
      .split(/[\s._-]+/)
      .map((word) => word.replace(/[^A-Za-z0-9\u00c0-\u{10ffff}]/gu, ""))
      .filter(Boolean),
  );

/** The initials of a name, without cleaning it first. */
export const plainInitials = (name: string | null | undefined) =>
  firstLetters((name || "?").split(/[\s._-]+/).filter(Boolean));

/** Whether a picture is the member's own, and not a default or generated one. */
export function hasOwnPhoto(uri: unknown): uri is string {
  const url = typeof uri === "string" ? uri.trim() : "";
  return (
    url !== "" &&
    !url.startsWith("data:") &&
    !url.includes("/default/profilePicture/") &&
    !/ZVDefault(?:Black|White)?\.png/i.test(url)
  );
}
