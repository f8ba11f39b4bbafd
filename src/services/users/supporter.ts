import type { Raw } from "@/lib/read";
import { withTexts } from "@/lib/read";
import { encoded } from "@/lib/url";
import { authedRaw } from "./client";

/** What a member may show beside their name, and the club and shop they rep. */
export type SupporterPerks = {
  reachedLevel?: number;
  /** The level to show; null shows the reached one. */
  levelLock?: number | null;
  /** Set by staff, it holds over the member's own choice. */
  staffLevelCap?: number | null;
  title?: string | null;
  titleMax?: number;
  staffTitle?: string | null;
  animatedMaxBytes?: number;
  reppin?: {
    club?: (Raw & { id: string }) | null;
    businessRequest?: { business?: { name?: string } & Raw; status?: string } | null;
  } | null;
};

export type Repper = { userId: string; username?: string; displayName?: string; avatar?: string | null };
export type ReppinRequests = { pending?: Repper[]; approved?: Repper[] };

const send = (path: string, method: string, body?: object, signal?: AbortSignal) =>
  authedRaw(path, { method, body: body && JSON.stringify(body), signal });

export async function getMySupporterPerks() {
  return withTexts(await authedRaw("/supporter/me")).data as SupporterPerks | undefined;
}

export async function updateMySupporterPerks(change: {
  levelLock?: number | null;
  title?: string | null;
  clubId?: string | null;
}) {
  return (await send("/supporter/me", "PUT", change)).data as SupporterPerks | undefined;
}

export async function requestReppinBusiness(businessId: string) {
  return (await send("/supporter/me/business", "POST", { businessId })).data;
}

/** Takes back a request, or stops repping the shop. */
export async function removeReppinBusiness() {
  await send("/supporter/me/business", "DELETE");
}

const requests = (shopId: string) => `/supporter/shops/${encoded(shopId)}/requests`;

export async function listReppinRequests(shopId: string) {
  return withTexts(await authedRaw(requests(shopId))).data as ReppinRequests | undefined;
}

export async function decideReppinRequest(
  shopId: string,
  userId: string,
  decision: "approve" | "decline",
  signal?: AbortSignal,
) {
  await send(`${requests(shopId)}/${encoded(userId)}`, "POST", { decision }, signal);
}

export async function removeReppinMember(shopId: string, userId: string, signal?: AbortSignal) {
  await send(`${requests(shopId)}/${encoded(userId)}`, "DELETE", undefined, signal);
}
