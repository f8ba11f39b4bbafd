// Until members check in at meets, nobody's arrival is noticed.
export function startMeetPresence() {}
export function stopMeetPresence() {}
