import { type ReportTarget, snippetOf } from "@/feed/feed.rules";
import { number, numeric, type Raw, text, texts } from "@/lib/read";
import { cutText, groupDigits } from "@/lib/text";
import { type EntryCounts, entryImages, type JourneyEntry } from "../../journal/entries.rules";
import { BUILD_PAGE_TAB_LABEL, type BuildPageTab } from "../../journal/journalKinds.rules";
import { isMileagePrivate, mileageLabel } from "../../mileage.rules";
import type { SpecRow } from "../../specs/factorySpecs.rules";
import { type Build, buildOwner, buildOwnerName, modificationCount } from "../builds.rules";

export function updatesLabel(build: Build, counts?: EntryCounts) {
  const total = counts ? counts.build + counts.general + counts.photos : number(build.updateCount);
  return `${total} ${total === 1 ? "update" : "updates"}`;
}

export function tabLabel(tab: BuildPageTab, build: Build, counts?: EntryCounts) {
  const all: Partial<Record<BuildPageTab, number>> = {
    ...counts,
    features: texts(build.tags).length,
    mods: modificationCount(build),
  };
  return all[tab] ? `${BUILD_PAGE_TAB_LABEL[tab]} (${all[tab]})` : BUILD_PAGE_TAB_LABEL[tab];
}

export const buildReport = (build: Build): ReportTarget => ({
  contentType: "build",
  contentId: build.id,
  contentOwnerId: buildOwner(build).id ?? null,
  contentOwnerName: buildOwnerName(build) || null,
  snippet: snippetOf([text(build.title), text(build.description)].filter(Boolean).join(" — ")),
  contextUrl: `/community/builds/${build.id}`,
});

export const TILES_PER_ROW = 3;

/** The rows of the photo grid. Entries without photos are left out. */
export function photoRows(entries: JourneyEntry[]) {
  const tiles = entries.filter((entry) => entryImages(entry).length > 0);
  return tiles.flatMap(({ id }, n) =>
    n % TILES_PER_ROW === 0 ? [{ id, tiles: tiles.slice(n, n + TILES_PER_ROW) }] : [],
  );
}

export const photoTileLabel = ({ content }: JourneyEntry, photos: number) =>
  `${cutText(text(content), 60) || "Photo post"}${photos > 1 ? `, ${photos} photos` : ""}`;

/** Whole dollars; "" when it isn't an amount above 0. */
export const wholeDollars = (amount: unknown) => (number(amount) > 0 ? `$${groupDigits(number(amount))}` : "");
/** @alias */
export const money = wholeDollars;

export const priceOf = ({ price }: Raw) => wholeDollars(numeric(price));

/** The build's own rows, with those of the engine and drivetrain in between. */
export function specRows(build: Build, engineRows: SpecRow[], mine: boolean): SpecRow[] {
  const mileage = mine || !isMileagePrivate(build) ? number(build.mileage) : 0;
  return [
    { label: "Trim", value: text(build.trim) },
    { label: "Colour", value: text(build.color) },
    { label: "Status", value: text(build.status).replaceAll("_", " ").toLowerCase() },
    ...engineRows,
    { label: mileageLabel(build), value: mileage > 0 ? `${groupDigits(mileage)} km` : "" },
    { label: "Invested", value: wholeDollars(build.totalInvested) },
  ].filter(({ value }) => value);
}
