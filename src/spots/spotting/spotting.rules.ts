import { type FeedItem, nameOf, type ReportTarget, snippetOf } from "@/feed/feed.rules";
import { carName } from "@/garage/carName.rules";
import { type Raw, record, text } from "@/lib/read";

/** A car that a member saw somewhere, as the feed has it. */
export type SpottingFeedItem = FeedItem & { car: Raw; images: unknown[] };

export const isSpottingItem = (item: Raw | null | undefined): item is SpottingFeedItem =>
  item?.contentType === "spotting" &&
  typeof item.id === "string" &&
  typeof record(item.car).make === "string" &&
  Array.isArray(item.images) &&
  !!item.author;

export const carLabel = (car: unknown) => carName(record(car));

export function spottedLine(car: unknown, place?: string) {
  const what = `Spotted a ${carLabel(car) || "car"}`;
  return place ? `${what} at ${place}` : what;
}

export function spottingReportTarget(item: Raw & { id: string }): ReportTarget {
  const owner = record(item.spotter ?? item.author);
  const said = [carLabel(item.car), text(record(item.meet).title), text(item.caption) || text(item.description)];
  return {
    contentType: "spotting",
    contentId: item.id,
    contentOwnerId: text(owner.id) || undefined,
    contentOwnerName: nameOf(owner),
    snippet: snippetOf(said.filter(Boolean).join(" — ")),
    contextUrl: `/spotting/${item.id}`,
  };
}
