// The selected rows of a sheet, and whether the sheet can be used by the viewer.
import { MAX_TARGETS } from "../send/shareSends.rules";
import { INVITE_USER_ID_RE, type Recipient } from "./recipients.rules";

/** `keys` are in the order of selection. */
export type Selection = { keys: readonly string[]; byKey: Readonly<Record<string, Recipient>> };

export type SelectionAction =
  { type: "toggle"; recipient: Recipient; cap?: number } | { type: "remove"; key: string } | { type: "clear" };

export const emptySelection = (): Selection => ({ keys: [], byKey: {} });

export const pickedRows = ({ keys, byKey }: Selection) => keys.flatMap((key) => byKey[key] ?? []);

export const selectionOf = (rows: readonly Recipient[]): Selection => ({
  keys: rows.map(({ key }) => key),
  byKey: Object.fromEntries(rows.map((row) => [row.key, row])),
});

export const isFull = ({ keys }: Selection, cap = MAX_TARGETS) => keys.length >= cap;

/** @public */
export const countLabel = ({ keys }: Selection, cap = MAX_TARGETS) => `${keys.length}/${cap}`;

export function selectionReducer(selection: Selection, action: SelectionAction): Selection {
  if (action.type === "clear") return emptySelection();
  const key = action.type === "remove" ? action.key : action.recipient.key;
  const rows = pickedRows(selection);
  if (selection.keys.includes(key)) return selectionOf(rows.filter((row) => row.key !== key));
  return action.type === "toggle" && !isFull(selection, action.cap)
    ? selectionOf([...rows, action.recipient])
    : selection;
}

export const targetsOf = (selection: Selection) => pickedRows(selection).map(({ target }) => target);

export const inviteUserIds = (selection: Selection) =>
  pickedRows(selection).flatMap(({ userId }) => (userId && INVITE_USER_ID_RE.test(userId) ? userId : []));

export type Gate = "loading" | "signedOut" | "shop" | "ready";

type Session = { ready: boolean; signedIn: boolean; acting?: { kind: string } | null };

export function sheetGate({ ready, signedIn, acting }: Session): Gate {
  if (!ready) return "loading";
  if (!signedIn) return "signedOut";
  return acting?.kind === "booth" ? "shop" : "ready";
}

/** A selection made from one account's chats must never be sent by another account. */
export const listBelongsTo = (listFor: string | null | undefined, sub: string | null | undefined) =>
  !!listFor && listFor === sub;
