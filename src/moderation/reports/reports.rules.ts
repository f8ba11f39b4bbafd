import { type Raw, record, text } from "@/lib/read";
import { REASON_LABELS } from "@/members/reports/reasons.rules";

const REPORTED_CONTENT_LABELS = {
  post: "Feed post",
  comment: "Comment",
  forum_post: "Forum post",
  listing: "Marketplace listing",
  meet: "Meet",
  club: "Club",
  profile: "Profile",
  message: "Direct message",
  build: "Build",
  review: "Review",
  spot: "Photo spot",
  take: "Take (shop or car)",
  club_message: "Club chat message",
  shop_post: "Shop post",
  meet_recap: "Meet photos",
  spotting: "Car spotting",
  club_post: "Club post",
  club_listing: "Club sale",
  vehicle: "Garage car",
  route: "Cruise route",
  shop: "Shop",
  bounty: "Service job",
  group_buy: "Group buy",
};

/** A key without a label is shown as it is. */
const labelOf = (labels: Record<string, string>, key: string) => (Object.hasOwn(labels, key) && labels[key]) || key;

const by = (name: unknown) => (text(name) ? ` by ${name}` : "");

export const reasonLine = (report: Raw) => labelOf(REASON_LABELS, text(report.reason));

export const contentLine = (report: Raw) =>
  labelOf(REPORTED_CONTENT_LABELS, text(report.contentType)) + by(report.contentOwnerName);

export function outcomeLine({ actionTaken, resolvedByName }: Raw) {
  if (actionTaken === "user_banned") return `Author banned${by(resolvedByName)}`;
  return (actionTaken === "content_removed" ? "Content removed" : "Dismissed") + by(resolvedByName);
}

/** Notes about the service's copy of the reported content, such as that it was edited since. */
export function serverCopyNotes({ snapshot, contentType, contentOwnerId }: Raw) {
  const { authorHidden, deletedAt, editedTo } = record(snapshot);
  return [
    authorHidden === true && "Posted anonymously: the public never saw this name",
    !!text(deletedAt) && "Deleted by its author: below is what it said",
    typeof editedTo === "string" && `Edited since: now reads "${editedTo}"`,
    contentType === "shop" && !contentOwnerId && "Unclaimed listing: no owner account to ban",
  ].filter((note) => note !== false);
}

export function reportDate({ createdAt }: Raw) {
  const time = Date.parse(text(createdAt));
  return Number.isNaN(time) ? "" : new Date(time).toLocaleDateString();
}
