// The toolkit's development client, which opens the app by a link of its own.
const DEVELOPMENT_CLIENT = /^expo-development-client\b/i;

/** Whether a launch link points at something to see, rather than just at the app. */
export function isContentLink(url: string | null | undefined) {
  const [, scheme = "", rest = ""] = /^([a-z][a-z\d+.-]*):\/\/(.*)$/is.exec(url?.trim() ?? "") ?? [];
  if (!scheme || DEVELOPMENT_CLIENT.test(rest)) return false;

  const path = /^https?$/i.test(scheme) ? rest.replace(/^[^/]*/, "") : rest;
  return path.replace(/[?#].*$/s, "").replace(/^\/+|\/+$/g, "") !== "";
}
