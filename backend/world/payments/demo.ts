import type { CoreWorld } from "../world";
import type { PaymentRecords } from "./records";

export const paymentsDemo = (_world: CoreWorld): PaymentRecords => ({});
