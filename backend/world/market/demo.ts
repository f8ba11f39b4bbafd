import { listings } from "./listings";
import type { MarketRecords } from "./records";

export const marketDemo = (now: number): MarketRecords => ({
  listings: listings(now),
});
