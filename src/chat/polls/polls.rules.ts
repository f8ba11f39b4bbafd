import { toggled } from "@/lib/lists";
import { list, numeric, record, text } from "@/lib/read";
import { counted, oneLine } from "@/lib/text";
import type { ChatPoll, PollDraft } from "../types.rules";

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

export const POLL_QUESTION_MAX = 300;
export const POLL_OPTION_MAX = 100;
export const POLL_MIN_OPTIONS = 2;
export const POLL_MAX_OPTIONS = 10;
export const POLL_MIN_OPEN_MS = 5 * MINUTE;
export const POLL_MAX_OPEN_MS = 30 * DAY;
export const POLL_PREFIX = "📊 Poll: ";

export const POLL_DURATIONS = [
  { label: "No end", ms: null },
  { label: "1 hour", ms: HOUR },
  { label: "1 day", ms: DAY },
  { label: "3 days", ms: 3 * DAY },
  { label: "1 week", ms: 7 * DAY },
];

const tally = (value: unknown) => Math.max(0, numeric(value) ?? 0);

export function pollOf(message: unknown): ChatPoll | null {
  const poll = record(record(message).poll);
  if (record(message).type !== "poll" || !Array.isArray(poll.options)) return null;
  return {
    question: text(poll.question),
    options: list(poll.options, (option) => {
      const id = typeof option.id === "number" ? String(option.id) : text(option.id);
      return id ? { id, text: text(option.text), votes: tally(option.votes) } : null;
    }),
    multi: poll.multi === true,
    closesAt: numeric(poll.closesAt),
    closedAt: numeric(poll.closedAt),
    closed: poll.closed === true,
    totalVoters: tally(poll.totalVoters),
    createdBy: typeof poll.createdBy === "string" ? poll.createdBy : null,
    ...(Array.isArray(poll.myVotes) && { myVotes: poll.myVotes.filter((id) => typeof id === "string") }),
  };
}

export const pollClosed = ({ closed, closedAt, closesAt }: ChatPoll, now = Date.now()) =>
  closed || closedAt !== null || (closesAt !== null && closesAt <= now);

export function nextBallot(poll: ChatPoll, ballot: readonly string[], optionId: string) {
  if (!poll.multi) return ballot.includes(optionId) ? [] : [optionId];
  const picks = toggled([...ballot], optionId);
  return poll.options.map(({ id }) => id).filter((id) => picks.includes(id));
}

/** The poll with the viewer's changed votes, shown until the service responds. */
export function optimisticPoll(poll: ChatPoll, before: readonly string[], after: readonly string[]): ChatPoll {
  const change = (had: boolean, has: boolean) => Number(has) - Number(had);
  return {
    ...poll,
    options: poll.options.map((option) => ({
      ...option,
      votes: Math.max(0, option.votes + change(before.includes(option.id), after.includes(option.id))),
    })),
    totalVoters: Math.max(0, poll.totalVoters + change(before.length > 0, after.length > 0)),
    myVotes: [...after],
  };
}

export const pollPercent = (votes: number, voters: number) => (voters > 0 ? Math.round((votes / voters) * 100) : 0);

export function pollStatusLine(poll: ChatPoll, now = Date.now()) {
  if (pollClosed(poll, now)) return "Closed";
  if (poll.closesAt === null) return "";
  const minutes = Math.ceil((poll.closesAt - now) / MINUTE);
  if (minutes < 60) return `Closes in ${minutes}m`;
  const hours = Math.round(minutes / 60);
  return hours < 48 ? `Closes in ${hours}h` : `Closes in ${Math.round(hours / 24)}d`;
}

export const votersLabel = (voters: number) => counted(voters, "vote");

function draftProblem({ question, options, closesAt }: PollDraft, now: number) {
  if (!question) return "Ask a question.";
  if (question.length > POLL_QUESTION_MAX) return `A question can be up to ${POLL_QUESTION_MAX} characters.`;
  if (options.length < POLL_MIN_OPTIONS || options.length > POLL_MAX_OPTIONS) {
    return `Give ${POLL_MIN_OPTIONS} to ${POLL_MAX_OPTIONS} options.`;
  }
  if (options.some(({ length }) => length > POLL_OPTION_MAX)) {
    return `An option can be up to ${POLL_OPTION_MAX} characters.`;
  }
  if (new Set(options.map((option) => option.toLowerCase())).size < options.length) {
    return "Each option must be different.";
  }
  if (typeof closesAt !== "number") return null;
  if (closesAt < now + POLL_MIN_OPEN_MS) return "A poll stays open for at least 5 minutes.";
  return closesAt > now + POLL_MAX_OPEN_MS ? "A poll can stay open for up to 30 days." : null;
}

export function draftPoll(
  question: string,
  options: readonly string[],
  multi: boolean,
  closesAt: number | null,
  now: number,
): { poll: PollDraft } | { error: string } {
  const poll = {
    question: oneLine(question),
    options: options.map(oneLine).filter(Boolean),
    multi,
    ...(closesAt !== null && { closesAt }),
  };
  const error = draftProblem(poll, now);
  return error ? { error } : { poll };
}

/** Polls and muting members exist only in groups that aren't with a shop. */
export function dmAllowsPolls(conversation: unknown) {
  const { participants, boothId, boothSnapshot } = record(conversation);
  return Array.isArray(participants) && participants.length > 2 && !boothId && !record(boothSnapshot).id;
}
