import { memberStore } from "@/lib/memberCache";
import type { Spot } from "../spots.rules";

/** Passes the saved spot from the editor to its page, which then needn't load it again. */
export const savedSpot = memberStore<Spot | null>(null);
