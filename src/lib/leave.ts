/** What a subsystem has running for a member: a drive being recorded, a place that is shared. */
export type Stay = {
  /** What would be lost if the member left now, in words to ask with; null when nothing would. */
  warning?: () => string | null;
  /** Ends it, once the member has left. */
  end?: () => void | Promise<void>;
};

const stays = new Set<Stay>();

export function joinLeave(stay: Stay) {
  stays.add(stay);
  return () => void stays.delete(stay);
}

export const leaveWarnings = () => [...stays].map(({ warning }) => warning?.()).filter((words) => words != null);

/** One that fails must not keep the others from ending. */
export const endStays = () => Promise.allSettled([...stays].map(async ({ end }) => end?.()));
