export type CruiseRecords = Record<never, never>;
