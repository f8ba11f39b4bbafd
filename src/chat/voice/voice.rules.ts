import { clamp } from "@/lib/numbers";
import { number, numeric, record, text } from "@/lib/read";
import type { VoiceNote } from "../types.rules";

export const VOICE_CONTENT_TYPE = "audio/mp4";
export const MAX_VOICE_MS = 120_000;
export const MIN_VOICE_MS = 500;
export const MAX_VOICE_BYTES = 3 * 1024 * 1024;
export const WAVEFORM_BARS = 48;
export const PLAYBACK_RATES = [1, 1.5, 2];
export const VOICE_CANCEL_SLIDE = 90;
export const VOICE_TEXT = "🎤 Voice message";
export const VOICE_UPDATE_TEXT = "Update the app to play voice messages";

/** `slide` is how far the finger has moved left (0 or less), `level` the input level from 0 to 100. */
export type RecordingState = { ms: number; slide: number; level: number };

const toLevel = (value: number) => clamp(Math.round(value), 0, 100);

export const cleanWaveform = (levels: unknown) =>
  Array.isArray(levels) ? levels.slice(0, WAVEFORM_BARS).map((level) => toLevel(numeric(level) ?? 0)) : [];

export function voiceOf(message: unknown): VoiceNote | null {
  const { type, voice } = record(message);
  const { url, durationMs, waveform } = record(voice);
  if (type !== "voice" || !text(url)) return null;
  return { url: text(url), durationMs: Math.max(0, numeric(durationMs) ?? 0), waveform: cleanWaveform(waveform) };
}

export function formatVoiceDuration(ms: number) {
  const seconds = Math.max(0, Math.round(number(ms) / 1000));
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, "0")}`;
}

const SILENT_DB = -60;

export const meterToLevel = (db: unknown) => toLevel((1 - number(db, SILENT_DB) / SILENT_DB) * 100);

/** Averages the levels of a long recording into the bars, and stretches those of a short one. */
export function resampleWaveform(sampled: readonly number[], bars = WAVEFORM_BARS) {
  const levels = sampled.filter(Number.isFinite);
  return Array.from({ length: bars }, (_, bar) => {
    const start = Math.floor((bar * levels.length) / bars);
    const stretch = levels.slice(start, Math.max(start + 1, Math.floor(((bar + 1) * levels.length) / bars)));
    return stretch.length ? toLevel(stretch.reduce((sum, level) => sum + level, 0) / stretch.length) : 0;
  });
}

export const nextRate = (rate: number) => PLAYBACK_RATES[PLAYBACK_RATES.indexOf(rate) + 1] ?? 1;

export const rateLabel = (rate: number) => `${rate}×`;

/** Why a finished recording can't be sent; null when it can. */
export function recordingProblem(elapsedMs: number, size: number) {
  if (elapsedMs < MIN_VOICE_MS) return "Hold the mic to record — let go to send.";
  if (!size) return "That recording didn't save — try again.";
  return size > MAX_VOICE_BYTES ? "That voice message is too large." : null;
}
