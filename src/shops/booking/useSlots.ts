import { numeric } from "@/lib/read";
import { fetchSlots } from "@/services/shops/bookings";
import { useLoad } from "@/ui/load/useLoad";
import { slotDays } from "./form.rules";
import type { BookingOffering, BookingShop } from "./offerings.rules";

export type Slots = ReturnType<typeof useSlots>;

/** The shop's open times for a service, by day. */
export function useSlots(shop: BookingShop, { durationMins, category }: BookingOffering) {
  const days = numeric(shop.settings?.lookaheadDays) ?? 30;
  const load = useLoad(
    async () => slotDays(await fetchSlots(shop.id, { days, durationMins, category })),
    [shop.id, days, durationMins, category],
  );
  const isOffered = (startAt: string) =>
    !load.data || load.data.some(({ slots }) => slots.some((slot) => slot.startAt === startAt));
  return { load, lookaheadDays: days, isOffered };
}
