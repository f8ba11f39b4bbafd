type TouchEvent = { nativeEvent: object };

/** An id that is the same in every view that receives the same touch. Browsers name the field differently. */
export function touchIdOf({ nativeEvent }: TouchEvent) {
  const { timestamp, timeStamp } = nativeEvent as { timestamp?: unknown; timeStamp?: unknown };
  const id = Number(timestamp ?? timeStamp ?? Number.NaN);
  return Number.isFinite(id) ? id : undefined;
}

let claimed: number | undefined;

/** A carousel claims touches that start on it, so that the surrounding pager doesn't move. */
export function claimTouch(id: number | undefined) {
  claimed = id ?? claimed;
}

export const touchClaimed = (id: number | undefined) => id !== undefined && id === claimed;

export function resetTouchClaims() {
  claimed = undefined;
}
