import { configuredBuild, configuredVersion, nativeBuild, nativeVersion } from "./appVersion";

/** The build number of the installed app, as a string. */
export const installedBuild = () => nativeBuild() || String(configuredBuild() ?? "") || null;

export function installedBuildNumber() {
  const build = installedBuild() ?? "";
  return /^\d+$/.test(build) && Number.isSafeInteger(Number(build)) ? Number(build) : null;
}

export const installedVersion = () => nativeVersion() || configuredVersion() || "unknown";
