import { firstUsableStep } from "./imageUrl.rules";

const MOST_REMEMBERED = 2000;
const failed = new Set<string>();

/** Where to begin among a picture's addresses, going by what failed anywhere in the app before. */
export const firstStep = (chain: string[]) => firstUsableStep(chain, failed);

export function rememberFailure(url: string) {
  if (failed.size >= MOST_REMEMBERED) failed.clear();
  failed.add(url);
}
