// Checks what a member posts. Each reader gives the message's fields, or the sentence that refuses it.
import { draftPoll, POLL_PREFIX } from "@/chat/polls/polls.rules";
import { cleanWaveform, MAX_VOICE_MS, VOICE_TEXT } from "@/chat/voice/voice.rules";
import { number, numeric, type Raw, record, text, texts, trimmed } from "@/lib/read";
import type { ChatMessage, World } from "../../../world/world";
import { isUploadOf } from "../../uploads";
import { isKnownSticker } from "../stickers";

export type Content = Pick<ChatMessage, "type" | "words" | "voice" | "poll">;

const WORDS_MAX = 4000;
/** Allows for the time that the request took: a poll with the shortest duration arrives slightly shorter. */
const TRANSIT_MS = 60_000;

/** An upload's file extension follows from its type, and its size was checked when it was uploaded. */
const isRecording = (url: string) => url.endsWith(".m4a");

export function readText(content: unknown): Content | string {
  const words = trimmed(content);
  return words && words.length <= WORDS_MAX ? { type: "text", words } : `A message has 1 to ${WORDS_MAX} characters.`;
}

function readPoll({ question, options, multi, closesAt }: Raw): Content | string {
  const ends = numeric(closesAt);
  const check = (now: number) => draftPoll(text(question), texts(options), multi === true, ends, now);
  const atOnce = check(Date.now());
  const checked = "error" in atOnce ? check(Date.now() - TRANSIT_MS) : atOnce;
  if ("error" in checked) return checked.error;
  const { poll } = checked;
  return {
    type: "poll",
    words: POLL_PREFIX + poll.question,
    poll: {
      question: poll.question,
      options: poll.options.map((option, at) => ({ id: `o${at + 1}`, text: option })),
      multi: poll.multi,
      closesAt: ends ?? undefined,
      ballots: {},
    },
  };
}

export function readContent(world: World, memberId: string, body: Raw): Content | string {
  const { type = "text" } = body;
  const isOwnUpload = isUploadOf(world, memberId);
  const words = text(body.content);
  if (type === "text") return readText(words);
  if (type === "poll") return readPoll(record(body.poll));
  if (type === "image")
    return isOwnUpload(words) && !isRecording(words) ? { type, words } : "That photo wasn't uploaded here.";
  if (type === "sticker")
    return isKnownSticker(world, memberId, words) ? { type, words } : "That sticker can't be sent.";
  if (type !== "voice") return "That kind of message can't be sent.";
  const { url, durationMs, waveform } = record(body.voice);
  if (!isOwnUpload(url) || !isRecording(text(url))) return "That recording wasn't uploaded here.";
  const length = Math.min(Math.max(0, number(durationMs)), MAX_VOICE_MS);
  return { type, words: VOICE_TEXT, voice: { url: text(url), durationMs: length, waveform: cleanWaveform(waveform) } };
}
