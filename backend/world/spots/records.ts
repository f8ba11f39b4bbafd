export type SpotRecords = Record<never, never>;
