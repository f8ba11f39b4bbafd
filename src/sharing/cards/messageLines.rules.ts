// How a chat message reads in a preview, and where its links are.
import { isRecord, text } from "@/lib/read";
import { isShareKind, shareLabel, shareRefOf } from "../shareRefs.rules";

export const previewLine = (kind: unknown) => `Shared a ${shareLabel(kind).toLowerCase()}`;

/** One line of at most `most` code points. */
export function clipLine(value: unknown, most: number) {
  const line = text(value).replace(/\s+/g, " ").trim();
  const points = Array.from(line);
  if (points.length <= most) return line;
  const kept = points.slice(0, Math.max(0, most - 1)).join("");
  return `${kept.trimEnd()}…`;
}

export function withShareTitle(line: string, title: unknown) {
  const shown = clipLine(text(title).replace(/\p{Cc}/gu, " "), 80);
  return shown ? `${line}: ${shown}` : line;
}

export function messagePreview(message: unknown) {
  if (!isRecord(message)) return "";
  const { type, noteFor, shareKind, shareTitle } = message;
  const content = text(message.content);
  if (type === "image") return "Photo";
  if (type === "sticker") return "Sticker";
  if (text(noteFor) && isShareKind(shareKind)) return `${previewLine(shareKind)} · ${content}`;
  const ref = shareRefOf(message);
  return ref || type === "share" ? withShareTitle(previewLine(ref?.kind), shareTitle) : content;
}

export type TextPart = { type: "text"; text: string } | { type: "link"; text: string; href: string };

const LINK_RE = /\bhttps?:\/\/[^\s<>"'`]+/gi;
const LINK_TAIL = ".,!?;:])}";

/** Punctuation after a link belongs to the sentence, but for a parenthesis that closes one of the link's own. */
function withoutTail(match: string) {
  // A loop, since a pattern anchored at the end takes quadratic time over a long run of these signs.
  let end = match.length;
  while (LINK_TAIL.includes(match.charAt(end - 1)) && end > 0) end--;
  const link = match.slice(0, end);
  return match[end] === ")" && link.split("(").length > link.split(")").length ? `${link})` : link;
}

export function linkifyParts(value: string | null | undefined) {
  const words = value ?? "";
  const parts: TextPart[] = [];
  let from = 0;
  for (const match of words.matchAll(LINK_RE)) {
    const link = withoutTail(match[0]);
    if (!/^https?:\/\/[^/]/i.test(link)) continue;
    if (match.index > from) parts.push({ type: "text", text: words.slice(from, match.index) });
    parts.push({ type: "link", text: link, href: link });
    from = match.index + link.length;
  }
  if (from < words.length) parts.push({ type: "text", text: words.slice(from) });
  return parts;
}
