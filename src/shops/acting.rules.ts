import { isRecord, type Raw, record, text } from "@/lib/read";

export type ActingBooth = { boothId: string; businessName: string; avatar: string | null; verified: boolean };

/** The shop that an identity acts as, or null while the member acts as themselves. */
export function actingBoothOf(identity: Raw): ActingBooth | null {
  const shown = record(isRecord(identity.snapshot) ? identity.snapshot : identity.booth);
  const first = (...values: unknown[]) => values.map((value) => text(value).trim()).find((value) => value !== "");
  const boothId = first(identity.boothId, identity.id, shown.id, shown.boothId) ?? "";
  if ((identity.kind !== "booth" && identity.type !== "booth") || !isValidBoothId(boothId)) return null;
  return {
    boothId,
    businessName: first(identity.businessName, identity.name, shown.businessName) ?? "",
    avatar: first(identity.avatar, shown.avatar) ?? null,
    verified: (identity.verified ?? shown.verified) === true,
  };
}

export const shopLabel = (booth: { businessName?: string | null }) => booth.businessName?.trim() || "your shop";

export const isValidBoothId = (id: unknown): id is string => typeof id === "string" && /^[\w-]{1,128}$/.test(id);

/** Whether the response confirms that the service wrote as this shop, and not as the member. */
export const actedAsMatches = (answer: unknown, boothId: unknown) =>
  isValidBoothId(boothId) && record(record(answer).actedAs).boothId === boothId;
