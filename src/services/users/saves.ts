import { memberChoices, useChoice, useChoices } from "@/lib/choices";
import { flagKey } from "../feed/flags.rules";
import { asThisMember } from "../request";
import { type InteractionRef, listMyInteractions, toggleBookmark } from "./interactions";

/** What the member has saved or unsaved, by `flagKey`, for all sheets and pages. Following a shop is saving it. */
const savedChoices = memberChoices<boolean>();

const LISTED = 100;

/** The newest of what the member has saved. */
export async function listSaves() {
  const askedAt = Date.now();
  const refs = await listMyInteractions("bookmark", LISTED);
  const keys = new Set(refs.map(({ contentType, contentId }) => flagKey(contentType, contentId)));
  const isComplete = refs.length < LISTED;
  savedChoices.note(askedAt, (key) => keys.has(key) || (isComplete ? false : undefined));
  return refs;
}

export const isIn = (refs: InteractionRef[] | undefined, type: string, id: string) =>
  !!refs?.some(({ contentType, contentId }) => contentType === type && contentId === id);

/** Whether the member has saved something. `loaded` is what the screen's own response says. */
export function useSaved(contentType: string, contentId: string, loaded = false) {
  const { value, busy } = useChoice(savedChoices, flagKey(contentType, contentId));
  return { saved: value ?? loaded, busy };
}

/** Like `useSaved`, for many items of one type. */
export function useSavedIds(contentType: string) {
  const all = useChoices(savedChoices);
  return (id: string, loaded: boolean) => all.get(flagKey(contentType, id))?.value ?? loaded;
}

/**
 * Saves or unsaves something, which shows at once. Resolves to whether it was done; a failure undoes it and is
 * rethrown, unless the account has changed. `onOutdated` is called when the service already held that state.
 */
export const pressSave = (contentType: string, contentId: string, on: boolean, onOutdated?: () => void) =>
  savedChoices.change(flagKey(contentType, contentId), on, async () => {
    const signal = asThisMember();
    if ((await toggleBookmark(contentType, contentId, on, signal)) === on) return on;
    // The request toggles: what another device had already done is undone by it, and must be done again.
    onOutdated?.();
    return toggleBookmark(contentType, contentId, on, signal);
  });
