import type { Player, PlayerStatus, Recorder } from "@/platform/audio";

// Stands in for `platform/audio`.

/** Change its fields to refuse the permission, fail the start or record another file. */
export const microphone = {
  allowed: true,
  broken: false,
  recording: false,
  meter: -20 as number | null,
  file: { uri: "file:///cache/voice.m4a", size: 4000 } as Awaited<ReturnType<Recorder["stop"]>>,
};

export const requestMicrophone = async () => microphone.allowed;

const recorder: Recorder = {
  async start() {
    if (microphone.broken) throw new Error("The recorder failed");
    microphone.recording = true;
  },
  meter: () => microphone.meter,
  async stop() {
    microphone.recording = false;
    return microphone.file;
  },
};

export const useRecorder = () => recorder;

type FakePlayer = { url: string; playing: boolean; rate: number; released: boolean; report: OnStatus };
type OnStatus = (status: PlayerStatus) => void;

/** Every player made so far. Call `report` to move one on. */
export const players: FakePlayer[] = [];

export function createPlayer(url: string, report: OnStatus): Player {
  const player = { url, playing: false, rate: 1, released: false, report };
  const set = (changes: Partial<FakePlayer>) => void Object.assign(player, changes);
  players.push(player);
  return {
    play: async (rate) => set({ playing: true, rate }),
    pause: () => set({ playing: false }),
    setRate: (rate) => set({ rate }),
    rewind() {},
    release: () => set({ playing: false, released: true }),
  };
}
