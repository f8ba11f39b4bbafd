import { pollOf } from "../polls/polls.rules";
import { formatVoiceDuration, voiceOf } from "../voice/voice.rules";

/** What a report quotes of a voice note or a poll; null for other messages. */
export function reportSnippetOf(message: unknown) {
  const voice = voiceOf(message);
  if (voice) return `Voice message (${formatVoiceDuration(voice.durationMs)}): ${voice.url}`;
  const poll = pollOf(message);
  return poll && [`Poll: ${poll.question}`, ...poll.options.map((option) => `- ${option.text}`)].join("\n");
}
