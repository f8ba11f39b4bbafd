export function initAnalytics() {}
export function track(_event: string, _about: Record<string, unknown> = {}) {}
export function trackOnce(_key: string, _event: string, _about: Record<string, unknown> = {}) {}
export function trackScreen(_segments: string[], _path: string) {}
