export function initAndroidUpdateCheck() {}
