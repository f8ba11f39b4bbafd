export type TakeRecords = Record<never, never>;
