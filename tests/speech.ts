// Stands in for `platform/speech`.

export const spoken: string[] = [];
export const speak = (text: string) => void spoken.push(text);
export const speakNext = jest.fn(speak);
export const stopSpeaking = jest.fn();
