import { list, text, withTexts } from "@/lib/read";
import { codePointLength } from "@/lib/text";

// A bio is plain text. A list of hints beside it links each "@handle" to a member or shop.

export const MAX_BIO_LENGTH = 160;
export const MAX_BIO_MENTIONS = 5;
export const MENTION_SOURCE = "(^|[^A-Za-z0-9_.@-])@([A-Za-z0-9](?:[._-]?[A-Za-z0-9]){0,49})";

/** `token` is the handle as written, `start` the position of its "@". */
export type MentionToken = { token: string; start: number; end: number };

export type MentionHint = {
  token: string;
  kind: "user" | "shop";
  id: string;
  username?: string | null;
  label?: string | null;
  slug?: string | null;
  /** Shown as plain text, without a link. */
  hidden?: boolean;
  avatar?: string | null;
  verified?: boolean;
};

export type BioSegment = { type: "text"; text: string } | { type: "mention"; text: string; mention: MentionHint };
export type ActiveMention = { start: number; query: string };
export type MentionEdit = { text: string; caret: number; removedFrom: number; removedTo: number };

type Hints = readonly MentionHint[] | null | undefined;

export const readHints = (value: unknown) =>
  list(value, (hint) => (text(hint.token) ? (withTexts(hint, "label", "id") as MentionHint) : null));

export function tokenize(text: unknown): MentionToken[] {
  if (typeof text !== "string") return [];
  return [...text.matchAll(new RegExp(MENTION_SOURCE, "g"))].map((match) => {
    const [, before = "", token = ""] = match;
    const start = match.index + before.length;
    return { token, start, end: start + 1 + token.length };
  });
}

const LETTERS_KEPT = /^(?:[^A-Za-z0-9]*[A-Za-z0-9]){0,50}/;

/** Makes a handle from a name: "Café Motors & Co." becomes "CafeMotorsCo". */
export function compactLabel(label: unknown) {
  if (typeof label !== "string") return "";
  const plain = label
    .normalize("NFKD")
    .replace(/[^A-Za-z0-9_.-]/g, "")
    .replace(/([_.-])[_.-]+/g, "$1")
    .replace(/^[_.-]/, "");
  return LETTERS_KEPT.exec(plain)?.[0] ?? "";
}

export const shopToken = ({ businessName, slug }: { businessName?: unknown; slug?: unknown }) =>
  compactLabel(businessName) || compactLabel(slug);

/** Finds the hint of each token. A hint is used once, so two equal handles need two hints. */
export function pair(tokens: readonly MentionToken[], hints: Hints) {
  const left = [...(hints ?? [])];
  return tokens.map(({ token }) => {
    const at = left.findIndex((hint) => hint.token === token);
    return at < 0 ? null : (left.splice(at, 1)[0] ?? null);
  });
}

export const bioLength = (text: string | null | undefined) => codePointLength(text ?? "");

/** Refuses input that makes the bio too long, but allows shortening a bio that already is. */
export const nextBio = (previous: string, next: string, limit = MAX_BIO_LENGTH) =>
  bioLength(next) <= limit || bioLength(next) < bioLength(previous) ? next : previous;

export function mentionRoute({ kind, username, id }: MentionHint) {
  if (kind === "user" && username) return { pathname: "/member/[username]", params: { username } } as const;
  return kind === "shop" && id ? ({ pathname: "/shop/[id]", params: { id } } as const) : null;
}

export const isLinkable = (hint: MentionHint | null | undefined): hint is MentionHint =>
  typeof hint?.label === "string" && hint.label !== "" && hint.hidden !== true;

export const linkedMentions = (tokens: readonly MentionToken[], hints: Hints) =>
  pair(tokens, hints).map((hint) => (isLinkable(hint) && mentionRoute(hint) ? hint : null));

export function segmentBio(text: unknown, hints: Hints): BioSegment[] {
  const bio = typeof text === "string" ? text : "";
  const tokens = tokenize(bio);
  const linked = linkedMentions(tokens, hints);
  const segments: BioSegment[] = [];
  let done = 0;
  tokens.forEach(({ start, end }, index) => {
    const mention = linked[index];
    if (!mention) return;
    if (start > done) segments.push({ type: "text", text: bio.slice(done, start) });
    segments.push({ type: "mention", text: bio.slice(start, end), mention });
    done = end;
  });
  if (done < bio.length) segments.push({ type: "text", text: bio.slice(done) });
  return segments;
}

/** The hints to save with the bio. */
export const hintsFor = (text: unknown, hints: Hints) =>
  pair(tokenize(text), hints)
    .filter((hint) => hint !== null)
    .map(({ token, kind, id }) => ({ token, kind, id }));

export const linkedCount = (text: unknown, hints: Hints) => hintsFor(text, hints).length;

/** The current handle of the member or shop that a hint links to. */
export function currentToken({ kind, username, label, slug, token }: MentionHint) {
  return (kind === "user" ? username : compactLabel(label) || compactLabel(slug)) || token;
}

/** Replaces outdated handles in a bio, since members and shops may have been renamed. */
export function rewriteToCurrent(text: unknown, hints: Hints) {
  const bio = typeof text === "string" ? text : "";
  const tokens = tokenize(bio);
  const picks: MentionHint[] = [];
  let rewritten = "";
  let done = 0;
  pair(tokens, hints).forEach((hint, index) => {
    const place = tokens[index];
    if (!hint || !place) return;
    const token = isLinkable(hint) ? currentToken(hint) : place.token;
    picks.push({ ...hint, token });
    rewritten += `${bio.slice(done, place.start)}@${token}`;
    done = place.end;
  });
  return { text: rewritten + bio.slice(done), picks };
}

/** The mention being typed at the caret. */
export function activeMentionQuery(text: unknown, caret: number): ActiveMention | null {
  if (typeof text !== "string" || caret < 0 || caret > text.length) return null;
  const typed = /(?:^|[^A-Za-z0-9_.@-])@([A-Za-z0-9._-]{0,50})$/.exec(text.slice(0, caret));
  if (!typed) return null;
  const [, query = ""] = typed;
  return { start: caret - query.length - 1, query };
}

/** Replaces the typed text with the picked handle, also when the caret is inside a handle. */
export function insertMention(text: string, removedFrom: number, caret: number, handle: string): MentionEdit {
  const removedTo = caret + (/^[\w.-]*/.exec(text.slice(caret))?.[0].length ?? 0);
  const rest = text.slice(removedTo);
  const inserted = `@${handle}`;
  const hasGap = /^[ \r\n]/.test(rest);
  return {
    text: `${text.slice(0, removedFrom)}${inserted}${hasGap ? "" : " "}${rest}`,
    caret: removedFrom + inserted.length + 1,
    removedFrom,
    removedTo,
  };
}

/** The hints after a pick. Hints are matched by position, since the same handle may occur twice. */
export function placePick(oldText: string, hints: Hints, edit: MentionEdit, picked: MentionHint): MentionHint[] {
  const shift = edit.text.length - oldText.length;
  const tokens = tokenize(oldText);
  const placed = new Map<number, MentionHint>();
  pair(tokens, hints).forEach((hint, index) => {
    const place = tokens[index];
    if (!hint || !place) return;
    if (place.end <= edit.removedFrom) placed.set(place.start, hint);
    else if (place.start >= edit.removedTo) placed.set(place.start + shift, hint);
  });
  placed.set(edit.removedFrom, picked);

  const kept = tokenize(edit.text).flatMap(({ token, start }) => {
    const hint = placed.get(start);
    return hint?.token === token ? [hint] : [];
  });
  return [...kept, ...(hints ?? []).filter((hint) => !kept.includes(hint))];
}

export function pickRefusal(oldText: string, hints: Hints, edit: MentionEdit, handle: string) {
  if (linkedCount(oldText, hints) >= MAX_BIO_MENTIONS) {
    return `You can mention up to ${MAX_BIO_MENTIONS} accounts in your bio.`;
  }
  return bioLength(edit.text) > MAX_BIO_LENGTH ? `Not enough room left for @${handle}.` : null;
}
