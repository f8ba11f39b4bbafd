import { isRecord, text } from "@/lib/read";
import { carName } from "../carName.rules";

/** The car that a member joined or applied with, as the reviewers see it. */
export type VerifiedCar = {
  year?: number | string | null;
  make?: string | null;
  model?: string | null;
  trim?: string | null;
  image?: string | null;
  primaryImageUrl?: string | null;
  mods?: string[] | null;
  /** The number of all the car's mods, since `mods` may contain only some of them. */
  modCount?: number | null;
  modLevel?: number | null;
};

export function toVerifiedCar(raw: unknown): VerifiedCar | null {
  if (!isRecord(raw)) return null;
  const amount = (value: unknown) => (Number.isFinite(value) ? Number(value) : null);
  return {
    year: amount(raw.year) ?? text(raw.year),
    make: text(raw.make),
    model: text(raw.model),
    trim: text(raw.trim),
    image: text(raw.image),
    primaryImageUrl: text(raw.primaryImageUrl),
    mods: Array.isArray(raw.mods) ? raw.mods.filter((mod) => text(mod)) : [],
    modCount: amount(raw.modCount),
    modLevel: amount(raw.modLevel),
  };
}

export const verifiedCarName = (car: VerifiedCar) => [carName(car, "Car"), car.trim].filter(Boolean).join(" ");

export function verifiedCarLine({ mods, modCount, modLevel }: VerifiedCar) {
  if (!mods?.length) return modLevel == null ? "From their garage" : `Mod level ${modLevel}`;
  const unlisted = (modCount ?? 0) - mods.length;
  return `${mods.join(", ")}${unlisted > 0 ? ` +${unlisted} more` : ""}`;
}
