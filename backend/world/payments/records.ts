export type PaymentRecords = Record<never, never>;
