/** What the router opens for a link from the system; "" opens nothing. */
export function redirectSystemPath({ path }: { path: string; initial: boolean }) {
  return path;
}
