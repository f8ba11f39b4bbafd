// Club sales. The app takes no payment: buyer and seller arrange the sale in a chat.

import {
  type ClubListingBody,
  type ClubListingKind,
  readClubListing,
  readGarageCarForSale,
} from "@/clubs/sales/listings.rules";
import type { ActionSignal } from "@/lib/deadline";
import { isSignedOut, ServiceError } from "@/lib/errors";
import { list, type Raw, text } from "@/lib/read";
import { encoded, withQuery } from "@/lib/url";
import { type PickedPhoto, toUploadablePhoto } from "@/platform/photoPreparation";
import { putPhoto } from "../photoUpload";
import { type Request, serverSentence } from "../request";
import { clubPath, isAccepted, sendToClubs } from "./request";

export class ClubListingsError extends ServiceError {
  override name = "ClubListingsError";

  constructor(status: number | null, code: string, message: string) {
    super(message, status, code);
  }
}

async function request(clubId: string, path: string, options?: Request) {
  const answer = await sendToClubs(`${clubPath(clubId)}/listings${path}`, { ...options, required: true }).catch(
    (error) => {
      if (isSignedOut(error)) throw new ClubListingsError(401, "SIGNED_OUT", "Sign in first.");
      throw new ClubListingsError(0, "NETWORK", "Couldn't reach Zentrova. Check your connection.");
    },
  );
  const { status, body } = answer;
  if (isAccepted(answer)) return body;
  const message = serverSentence(body, "Something went wrong. Try again.");
  throw new ClubListingsError(status, text(body.code) || `HTTP_${status}`, message);
}

function listingOf(body: Raw) {
  const listing = readClubListing(body.listing);
  if (listing) return listing;
  throw new ClubListingsError(
    500,
    "UNEXPECTED_RESPONSE",
    "That saved, but the answer couldn’t be read. Pull to refresh.",
  );
}

export async function listClubListings(clubId: string, kind: ClubListingKind, nextToken?: string | null) {
  const body = await request(clubId, withQuery("", { kind, nextToken }));
  return { listings: list(body.listings, readClubListing), nextToken: text(body.nextToken) || null };
}

/** The member's own listings of both kinds. */
export const listMyClubListings = async (clubId: string) =>
  list((await request(clubId, "/mine")).listings, readClubListing);

export async function getClubListing(clubId: string, listingId: string) {
  const body = await request(clubId, `/${encoded(listingId)}`);
  return { listing: listingOf(body), canModerate: body.canModerate === true };
}

export const createClubListing = async (
  clubId: string,
  body: ClubListingBody & { kind: ClubListingKind },
  signal?: ActionSignal,
) => listingOf(await request(clubId, "", { method: "POST", body, signal }));

export const updateClubListing = async (
  clubId: string,
  listingId: string,
  body: ClubListingBody | { status: "sold" | "active" },
  signal?: ActionSignal,
) => listingOf(await request(clubId, `/${encoded(listingId)}`, { method: "PUT", body, signal }));

/** "closed" when the seller took the listing down, "removed" when a club leader did. */
export async function deleteClubListing(clubId: string, listingId: string, reason?: string, signal?: ActionSignal) {
  const { status } = await request(clubId, `/${encoded(listingId)}`, {
    method: "DELETE",
    body: reason ? { reason } : {},
    signal,
  });
  return status === "removed" ? "removed" : "closed";
}

export const listMyGarageForSale = async (clubId: string) =>
  list((await request(clubId, "/garage")).cars, readGarageCarForSale);

export async function uploadClubListingPhoto(clubId: string, asset: PickedPhoto) {
  const { uri, contentType } = await toUploadablePhoto(asset, "listing", { allowGif: false });
  const { uploadUrl, publicUrl } = await request(clubId, "/upload-url", { method: "POST", body: { contentType } });
  if (!text(uploadUrl) || !text(publicUrl)) throw new ClubListingsError(500, "UPLOAD", "Could not start the upload.");
  await putPhoto(text(uploadUrl), uri, { contentType }).catch((error) => {
    const isRefusal = error instanceof ServiceError;
    throw isRefusal ? new ClubListingsError(error.status, "UPLOAD", "That photo didn’t upload. Try again.") : error;
  });
  return text(publicUrl);
}
