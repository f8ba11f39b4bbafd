import * as Application from "expo-application";

/** What the installed package says of itself; null where there is none. */
export const nativeVersion = () => Application.nativeApplicationVersion;
export const nativeBuild = () => Application.nativeBuildVersion;
