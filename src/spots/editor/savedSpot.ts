import { memberStore } from "@/lib/memberCache";
import type { Spot } from "../spots.rules";

/** The editor hands the saved spot to its page, which doesn't fetch it again on return. */
export const savedSpot = memberStore<Spot | null>(null);
