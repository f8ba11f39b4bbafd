type TouchEvent = { nativeEvent: object };

/** What every view that sees the same touch begin sees alike. Browsers spell it another way. */
export function touchIdOf({ nativeEvent }: TouchEvent) {
  const { timestamp, timeStamp } = nativeEvent as { timestamp?: unknown; timeStamp?: unknown };
  const id = Number(timestamp ?? timeStamp ?? Number.NaN);
  return Number.isFinite(id) ? id : undefined;
}

let claimed: number | undefined;

/** A carousel claims the touches that begin on it, so that the pages around it stay. */
export function claimTouch(id: number | undefined) {
  claimed = id ?? claimed;
}

export const touchClaimed = (id: number | undefined) => id !== undefined && id === claimed;

export function resetTouchClaims() {
  claimed = undefined;
}
