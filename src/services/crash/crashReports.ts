export function installGlobalErrorHandlers() {}
export function trackCrashRoute(_segments: string[]) {}
export const routeFromSegments = (segments: string[]) => segments.join("/");
export async function reportCrash(_error: unknown, _about: { screen?: string; fatal?: boolean } = {}) {}
