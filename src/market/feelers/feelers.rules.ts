import { type ReportTarget, snippetOf } from "@/feed/feed.rules";
import { isRecord, type Raw, text, urlOf } from "@/lib/read";
import { dotted } from "@/lib/text";
import { optimized } from "@/ui/pictures/pictureUrls.rules";
import { timeAgo } from "@/ui/time/timeLabels.rules";

export type FeelerKind = "part" | "vehicle";
export type Feeler = NonNullable<ReturnType<typeof readFeeler>>;

export type FeelerDraft = {
  kind: FeelerKind;
  title: string;
  description: string;
  askingPrice?: number;
  year?: number;
  make?: string;
  model?: string;
};

export function readFeeler(raw: Raw, kind: FeelerKind) {
  const id = String(raw.id ?? raw.feelerId ?? "");
  if (!id) return null;
  const person = [raw.owner, raw.user, raw.seller].find(isRecord);
  const photos = raw.images ?? raw.photos;
  return {
    id,
    kind,
    title: text(raw.title ?? raw.name),
    description: text(raw.description ?? raw.notes),
    askingPrice: Number(raw.askingPrice ?? raw.price) || undefined,
    images: Array.isArray(photos) ? photos.flatMap((photo) => optimized(urlOf(photo), 640) || []) : [],
    interestCount: Number(raw.interestCount ?? raw.interestedCount) || 0,
    likeCount: Number(raw.likeCount ?? raw.likes) || 0,
    createdAt: text(raw.createdAt),
    owner: person && {
      id: text(person.id),
      displayName: text(person.displayName),
      username: text(person.username),
      avatar: text(person.avatar),
    },
    ownerId: String(raw.userId ?? person?.id ?? "") || undefined,
    year: Number(raw.year) || undefined,
    make: text(raw.make),
    model: text(raw.model),
  };
}

export const newestFirst = (feelers: Feeler[]) =>
  [...feelers].sort((a, b) => (Date.parse(b.createdAt) || 0) - (Date.parse(a.createdAt) || 0));

export function feelerMeta({ kind, year, make, model, createdAt }: Feeler) {
  const what = kind === "part" ? "Part" : [year, make, model].filter(Boolean).join(" ") || "Vehicle";
  return dotted(what, timeAgo(createdAt));
}

export const feelerReportTarget = ({ id, kind, title, description, owner, ownerId }: Feeler): ReportTarget => ({
  contentType: "post",
  contentId: id,
  contentOwnerId: ownerId,
  contentOwnerName: owner?.displayName || owner?.username || undefined,
  snippet: snippetOf([title, description].filter(Boolean).join(" — ")),
  contextUrl: `/feelers/${kind === "part" ? "parts" : "vehicles"}/${id}`,
});

export function feelerProblem(title: string, description: string) {
  if (title.trim().length < 4) return "What is it?";
  return description.trim().length < 10 ? "Add a bit of detail — condition, why you might sell." : null;
}
