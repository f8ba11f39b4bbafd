/** A whole number of 0 or more, also when sent as a string. */
export function readCount(value: unknown) {
  const count = typeof value === "string" && /^\s*\d+\s*$/.test(value) ? Number(value) : value;
  return typeof count === "number" && Number.isSafeInteger(count) && count >= 0 ? count : null;
}

/** Build numbers start at 1. */
export const isBuild = (build: number | null): build is number => Number.isSafeInteger(build) && Number(build) >= 1;
