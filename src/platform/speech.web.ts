declare global {
  /** The latest spoken texts, for end-to-end tests: headless browsers have no voices. */
  var spoken: string[] | undefined;
}

export const stopSpeaking = () => void globalThis.speechSynthesis?.cancel();

export function speak(text: string) {
  stopSpeaking();
  speakNext(text);
}

export function speakNext(text: string) {
  globalThis.spoken = [...(globalThis.spoken ?? []).slice(-99), text];
  globalThis.speechSynthesis?.speak(new SpeechSynthesisUtterance(text));
}
