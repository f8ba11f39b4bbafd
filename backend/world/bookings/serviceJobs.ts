import { addDays, todayYmd, weekdayIndex } from "@/ui/time/days.rules";
import { zonedInstant } from "@/ui/time/meetTime.rules";
import { idOf, shopId } from "../ids";
import { memberId } from "../people";
import type { Appointment, CoreWorld, PromoCode, ServiceJob } from "../world";

const DAY = 24 * 3_600_000;

export const serviceJobId = (title: string) => idOf(`service job ${title}`);

/** Marit's jobs: one in each status that offers her something to do, and two that are over. */
export function serviceJobs({ now, cars, shops }: CoreWorld): ServiceJob[] {
  const customerId = memberId("marit");
  const ago = (days: number) => now - days * DAY;
  const day = (offset: number) => addDays(todayYmd(now), offset);
  /** A Wednesday, when all of these shops are open: at least three days ahead, or `weeks` before that. */
  const wednesday = (time: string, weeks = 0) =>
    zonedInstant("America/Toronto", day(3 + ((7 - weekdayIndex(day(0))) % 7) + 7 * weeks), time) ?? now;

  function carOf(name: string) {
    const car = cars.find(({ ownerId, model }) => ownerId === customerId && model === name);
    return { carId: car?.id, year: car?.year, make: car?.make ?? "", model: name };
  }

  type Told = Pick<ServiceJob, "status" | "title" | "words" | "car"> & Partial<ServiceJob>;

  const job = (entry: ServiceJob["entry"], shop: string | null, daysAgo: number, told: Told): ServiceJob => ({
    id: serviceJobId(told.title),
    customerId,
    shopId: shop ? shopId(shop) : undefined,
    entry,
    pictures: [],
    updates: [],
    createdAt: ago(daysAgo),
    ...told,
  });

  function booking(
    slug: string,
    daysAgo: number,
    time: Pick<Appointment, "startAt"> & Partial<Appointment>,
    told: Told,
  ) {
    const shop = shops.find((one) => one.slug === slug);
    const {
      id = "",
      cents = 0,
      minutes = 60,
      category,
    } = shop?.offerings.find(({ name }) => name === told.title) ?? {};
    const windowHours = shop?.appointments?.cancellationWindowHours ?? 24;
    const hold = { cents, state: told.status === "closed" ? "charged" : "held" } as const;
    return job("booking", slug, daysAgo, {
      category,
      appointment: { minutes, windowHours, confirmation: "auto_confirmed", ...time },
      booking: { offeringId: id, contactPhone: "416 555 0107", priceCents: cents, hold },
      ...told,
    });
  }

  return [
    booking(
      "halden",
      1,
      { startAt: wednesday("10:00") },
      {
        status: "scheduled",
        title: "Four-wheel alignment",
        words: "Pulls to the right since a pothole on Dufferin.",
        car: carOf("Focus"),
      },
    ),
    booking(
      "brass-nut",
      2,
      {
        startAt: wednesday("08:30"),
        confirmation: "alternative_proposed",
        proposal: { startAt: wednesday("13:30", 1), note: "The module arrives a week late. Same coffee." },
      },
      {
        status: "awaiting_shop_confirm",
        title: "Points to electronic ignition",
        words: "I have set the points for the last time.",
        car: carOf("510"),
      },
    ),
    job("drop_off", "ohmstead", 0.1, {
      status: "dropoff_requested",
      title: "Dead battery every Monday",
      category: "electrical_diagnostic",
      words: "Towed in this morning. Something draws current while it is parked.",
      car: { year: 1994, make: "Mazda", model: "MX-5" },
      dropOffPicture: "fern-rear.jpg",
    }),
    job("drop_off", "brass-nut", 4, {
      status: "estimate_sent",
      title: "Soft brake pedal",
      category: "brakes",
      words: "The pedal sinks slowly at red lights.",
      car: carOf("1602"),
      estimate: {
        diagnosisSummary: "The master cylinder leaks internally, and both front hoses are cracked.",
        recommendedWork: "Replace the cylinder and the hoses, then flush the system.",
        lines: [
          { kind: "labor", description: "Fit and bleed", hours: 2.5, subtotalCents: 30_000 },
          { kind: "part", description: "Master cylinder", quantity: 1, subtotalCents: 18_500 },
          { kind: "part", description: "Brake hose", quantity: 2, subtotalCents: 6400 },
        ],
        taxCents: 7137,
      },
      readyDay: day(4),
      updates: [
        { postedAt: ago(3.5), kind: "eta_set", label: "Ready date set", to: day(1) },
        {
          postedAt: ago(2),
          kind: "note",
          label: "On the lift",
          text: "Found it. Also found a 1974 dime.",
          pictures: ["part-brakes.jpg", "vanilla-side.jpg"],
        },
        {
          postedAt: ago(0.5),
          kind: "eta_revised",
          label: "Ready date moved",
          from: day(1),
          to: day(4),
          text: "The cylinder comes from Munich.",
        },
      ],
    }),
    job("drop_off", "amber-skin", 6, {
      status: "completed",
      title: "Stone chips on the nose",
      category: "bodywork",
      words: "Touch up the chips, then film over the bumper.",
      car: carOf("S2000"),
      finalCents: 118_650,
      readyDay: day(0),
      updates: [{ postedAt: ago(0.3), kind: "note", label: "Finished", pictures: ["cherry-front.jpg"] }],
    }),
    booking(
      "pull-lab",
      12,
      { startAt: wednesday("10:00", -2), confirmation: "confirmed" },
      {
        status: "scope_change_pending",
        title: "Custom map",
        words: "Flat spot at 3,000 rpm with the new intake.",
        car: carOf("IS 300"),
        updates: [
          {
            postedAt: ago(1),
            kind: "note",
            label: "Extra work found",
            text: "Two injectors are tired. We can't map around that.",
          },
        ],
      },
    ),
    job("open_job", null, 3, {
      status: "posted",
      title: "Rear arch, small rust",
      category: "bodywork",
      urgency: "flexible",
      words: "The size of a coin today. I know how this ends.",
      car: carOf("240"),
    }),
    booking(
      "brass-nut",
      20,
      { startAt: wednesday("09:00", -3) },
      {
        status: "closed",
        title: "Carburettor synchronisation",
        words: "Lumpy idle when warm.",
        car: carOf("510"),
      },
    ),
    booking(
      "halden",
      50,
      { startAt: wednesday("09:30", -7) },
      {
        status: "closed",
        title: "Seasonal change, on rims",
        words: "The usual swap. The set is in your storage.",
        car: carOf("240"),
      },
    ),
  ];
}

export const promoCodes = (now: number): PromoCode[] =>
  [
    { shopId: shopId("brass-nut"), code: "ESPRESSO10", percentOff: 10 },
    { shopId: shopId("halden"), code: "FIRSTSNOW", percentOff: 15 },
    { shopId: shopId("halden"), code: "LASTSPRING", percentOff: 20, endsAt: now - 90 * DAY },
  ].map((promo) => ({ id: idOf(`promo ${promo.code}`), ...promo }));
