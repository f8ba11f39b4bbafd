// The development client opens the app with a link of its own.
const DEVELOPMENT_CLIENT = /^expo-development-client\b/i;

// The development server's address. A path of the app may follow after "/--".
const DEVELOPMENT_SERVER = /^exps?$/i;

/** Whether a launch link points at content, and not just at the app. */
export function isContentLink(url: string | null | undefined) {
  const [, scheme = "", rest = ""] = /^([a-z][a-z\d+.-]*):\/\/(.*)$/is.exec(url?.trim() ?? "") ?? [];
  if (!scheme || DEVELOPMENT_CLIENT.test(rest)) return false;

  let path = rest;
  if (/^https?$/i.test(scheme)) path = rest.replace(/^[^/]*/, "");
  if (DEVELOPMENT_SERVER.test(scheme)) path = rest.replace(/^[^/]*(\/--)?/, "");
  return path.replace(/[?#].*$/s, "").replace(/^\/+|\/+$/g, "") !== "";
}
