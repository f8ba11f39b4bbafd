import { isRecord, type Raw, record, text } from "@/lib/read";

/** One entry of a club's car wall. */
export type ClubCar = NonNullable<ReturnType<typeof readClubCar>>;

const orNull = (value: unknown) => text(value) || null;

export function readClubCar({ userId, member, car: sent, source }: Raw) {
  const car = record(sent);
  if (!text(userId) || !text(car.id) || !text(car.ownerId) || !isRecord(member)) return null;
  return {
    userId: text(userId),
    member: {
      id: text(member.id) || text(userId),
      username: orNull(member.username),
      displayName: text(member.displayName) || "Member",
      avatar: orNull(member.avatar),
    },
    car: {
      id: text(car.id),
      ownerId: text(car.ownerId),
      year: typeof car.year === "number" ? car.year : null,
      make: orNull(car.make),
      model: orNull(car.model),
      trim: orNull(car.trim),
      title: text(car.title) || "A car",
      image: orNull(car.image),
    },
    /** "club" for the car that the member chose for this club. */
    source: source === "club" ? ("club" as const) : ("garage" as const),
  };
}

export const clubCarRoute = ({ id, ownerId }: ClubCar["car"], viewerId?: string | null) =>
  ({ pathname: "/vehicle/[id]", params: ownerId === viewerId ? { id } : { id, owner: ownerId } }) as const;
