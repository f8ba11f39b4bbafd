export function PendingCloseToasts() {
  return null;
}
