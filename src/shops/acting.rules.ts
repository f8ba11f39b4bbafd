import { record } from "@/lib/read";

export const isValidBoothId = (id: unknown): id is string => typeof id === "string" && /^[\w-]{1,128}$/.test(id);

/** Whether a response proves that the service wrote as this shop, and not as the member. */
export const actedAsMatches = (answer: unknown, boothId: unknown) =>
  isValidBoothId(boothId) && record(record(answer).actedAs).boothId === boothId;
