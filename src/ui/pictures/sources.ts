import { firstUsableStep } from "./imageUrl.rules";

const MOST_REMEMBERED = 2000;
const failed = new Set<string>();

/** The first address to try for a picture. Addresses that failed anywhere in the app are skipped. */
export const firstStep = (chain: string[]) => firstUsableStep(chain, failed);

export function rememberFailure(url: string) {
  if (failed.size >= MOST_REMEMBERED) failed.clear();
  failed.add(url);
}
