export function startPresence() {}
export function stopPresence() {}
