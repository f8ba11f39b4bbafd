// A club's public profile beyond its members: custom roles, partners, branding and the wall of cars.

import { readClubCar } from "@/clubs/cars/cars.rules";
import { type ClubPartner, readPartner } from "@/clubs/profile/partner.rules";
import type { ActionSignal } from "@/lib/deadline";
import { isSignedOut, ServiceError } from "@/lib/errors";
import { list, records, text, texts } from "@/lib/read";
import { encoded, withQuery } from "@/lib/url";
import { putPhoto } from "../photoUpload";
import { serverSentence } from "../request";
import { clubPath, isAccepted, sendToClubs } from "./request";

export class ClubProfileError extends ServiceError {
  override name = "ClubProfileError";

  constructor(status: number | null, code: string, message: string) {
    super(message, status, code);
  }
}

async function request(clubId: string, method: string, path: string, sent?: object, signal?: ActionSignal) {
  const options = { required: true, method, body: sent, signal };
  const answer = await sendToClubs(clubPath(clubId) + path, options).catch((error) => {
    if (isSignedOut(error)) throw new ClubProfileError(401, "SIGNED_OUT", "Sign in first.");
    throw new ClubProfileError(0, "NETWORK", "Couldn't reach Zentrova. Check your connection.");
  });
  const { status, body } = answer;
  if (isAccepted(answer)) return body;
  const message = serverSentence(body, "Something went wrong. Try again.");
  throw new ClubProfileError(status, text(body.code) || `HTTP_${status}`, message);
}

/** `roles` is the whole list as edited; a new role has no id. */
export const saveClubRoles = async (
  clubId: string,
  roles: { id?: string; label: string; color: string | null }[],
  signal?: ActionSignal,
) => records((await request(clubId, "PUT", "/roles", { roles }, signal)).customRoles);

export const setMemberCustomRoles = async (clubId: string, userId: string, roleIds: string[]) =>
  texts((await request(clubId, "PUT", `/members/${encoded(userId)}/custom-roles`, { roleIds })).customRoleIds);

export const listClubPartners = async (clubId: string) =>
  list((await request(clubId, "GET", "/partners")).partners, readPartner);

export async function addClubPartner(clubId: string, type: ClubPartner["type"], id: string) {
  const partner = readPartner((await request(clubId, "POST", "/partners", { type, id })).partner);
  if (partner) return partner;
  const message = "They were added, but the answer could not be read. Pull to refresh.";
  throw new ClubProfileError(500, "UNEXPECTED_RESPONSE", message);
}

export async function removeClubPartner(clubId: string, type: ClubPartner["type"], id: string) {
  await request(clubId, "DELETE", `/partners/${type}/${encoded(id)}`);
}

/** Only uploads: the club shows the picture after `saveClubBranding`. */
export async function uploadClubBrandingImage(
  clubId: string,
  uri: string,
  contentType: string,
  kind: "logo" | "cover",
  signal?: ActionSignal,
) {
  const wanted = { contentType, kind };
  const { uploadUrl, publicUrl } = await request(clubId, "POST", "/branding/upload-url", wanted, signal);
  if (!text(uploadUrl) || !text(publicUrl)) throw new ClubProfileError(500, "UPLOAD", "Could not start the upload.");
  await putPhoto(text(uploadUrl), uri, { contentType }).catch((error) => {
    throw error instanceof ServiceError ? new ClubProfileError(error.status, "UPLOAD", "Upload failed.") : error;
  });
  return text(publicUrl);
}

/** Null clears the picture. */
export async function saveClubBranding(
  clubId: string,
  change: { logoUrl: string | null } | { coverImage: string | null },
  signal?: ActionSignal,
) {
  const { logoUrl, coverImage } = await request(clubId, "PUT", "/branding", change, signal);
  return { logoUrl: text(logoUrl) || null, coverImage: text(coverImage) || null };
}

export async function listClubCars(clubId: string, nextToken?: string | null) {
  const body = await request(clubId, "GET", withQuery("/cars", { nextToken }));
  return { cars: list(body.cars, readClubCar), nextToken: text(body.nextToken) || null };
}
