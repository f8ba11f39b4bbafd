import { normalizeVisibility, type PostVisibility } from "@/feed/visibility/visibility.rules";
import { type Raw, record, text } from "@/lib/read";
import { dateInputValue, type EntryKind, normalizeKind } from "../journalKinds.rules";

/** An entry's photo spot, section, date and visibility. */
export type Placement = {
  spot: { id: string; name: string; city?: string | null; state?: string | null } | null;
  kind: EntryKind;
  date: string;
  visibility: PostVisibility;
};

export function placementOf(entry: Raw): Placement {
  const { id, name, city, state } = record(entry.spot);
  return {
    spot: text(id) ? { id: text(id), name: text(name), city: text(city), state: text(state) } : null,
    kind: normalizeKind(entry.kind),
    date: dateInputValue(entry.displayDate),
    visibility: normalizeVisibility(entry.visibility),
  };
}

export const placementFields = ({ spot, kind, date, visibility }: Placement) => ({
  kind,
  ...(date.trim() && { displayDate: date.trim() }),
  ...(spot && { spotId: spot.id }),
  visibility,
});

/** Only the fields that differ from the stored entry. Null removes a spot or a date. */
export const placementChanges = (stored: Placement, { spot, kind, date, visibility }: Placement) => ({
  ...(spot?.id !== stored.spot?.id && { spotId: spot?.id ?? null }),
  ...(visibility !== stored.visibility && { visibility }),
  ...(kind !== stored.kind && { kind }),
  ...(date.trim() !== stored.date && { displayDate: date.trim() || null }),
});
