// Importing the audio library throws in a build without its native module, so the mic and the player load on first use.
import { createElement } from "react";
import { hasAudio } from "@/platform/capabilities";
import { Icon } from "@/ui/kit/Icon";
import { type VoiceBodyProps, VoiceLine } from "./VoiceLine";
import { formatVoiceDuration, VOICE_UPDATE_TEXT } from "./voice.rules";

let available: boolean | undefined;

export function voiceAvailable() {
  available ??= hasAudio();
  return available;
}

/** The hold-to-record button, or null where nothing can be recorded. */
export const voiceMic = () =>
  voiceAvailable() ? (require("./VoiceMic") as typeof import("./VoiceMic")).VoiceMicImpl : null;

const player = (props: VoiceBodyProps) =>
  createElement((require("./VoicePlayer") as typeof import("./VoicePlayer")).VoicePlayerImpl, props);

export function VoiceBody(props: VoiceBodyProps) {
  if (voiceAvailable()) return player(props);
  return (
    <VoiceLine
      {...props}
      progress={0}
      caption={`${formatVoiceDuration(props.voice.durationMs)} · ${VOICE_UPDATE_TEXT}`}
      leading={<Icon name="mic-outline" size={22} color={props.ink} />}
    />
  );
}
