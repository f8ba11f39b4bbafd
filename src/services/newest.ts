import { SENDING_MS, withDeadline } from "@/lib/deadline";
import { memberToken } from "./request";

const LOADING_MS = 10_000;

/** The deadline of a save that first calls `newest`. */
export const LOAD_AND_SAVE_MS = LOADING_MS + SENDING_MS;

/**
 * Loads a record again right before a form saves it: see `createEdits`. Null when that fails or takes long. The member's
 * token is checked first, because guests may receive a record with less in it.
 */
export const newest = <T>(load: (signal: AbortSignal) => Promise<T>, signal?: AbortSignal) =>
  withDeadline(LOADING_MS, (limited) => memberToken().then(() => load(limited)), signal).catch(() => null);
