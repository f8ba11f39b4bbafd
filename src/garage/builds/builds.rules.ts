import type { Person } from "@/feed/feed.rules";
import { type Raw, record, text } from "@/lib/read";
import { dedupePhotos } from "@/ui/photos/photos.rules";
import { optimized } from "@/ui/pictures/pictureUrls.rules";
import { carName } from "../carName.rules";

/** The story of one car, as the service returns it: any field except the id may be missing. */
export type Build = Raw & { id: string };

type BuildImage = Raw & { url?: string; isPrimary?: boolean; order?: number };

function imageRecords({ images }: Raw): BuildImage[] {
  const found = Array.isArray(images) ? images : record(images).items;
  const order = (image: BuildImage) => Number(image.order) || 0;
  return (Array.isArray(found) ? found : [])
    .map((image): BuildImage => record(image))
    .sort((a, b) => Number(b.isPrimary === true) - Number(a.isPrimary === true) || order(a) - order(b));
}

/** A build's photos, the cover first. */
export function buildImages(build: Raw): string[] {
  const cover = text(build.primaryImage) || text(record(build.primaryImage).url);
  const urls = [cover, ...imageRecords(build).map(({ url }) => text(url))].filter(Boolean);
  return dedupePhotos(urls).flatMap((url) => optimized(url, 1080) ?? []);
}

/** The stored records of the build's photos, in the same order. */
export const buildImageRecords = (build: Raw) => dedupePhotos(imageRecords(build));

export const buildImage = (build: Raw) => buildImages(build)[0] ?? null;

export const buildTitle = (build: Raw) => text(build.title) || carName(build, "Build");

export const buildOwner = (build: Raw): Person => record(build.user);

export const isBuildOf = (build: Raw, memberId: string | undefined) => !!memberId && buildOwner(build).id === memberId;

export const buildOwnerName = (build: Raw) => text(buildOwner(build).displayName) || text(buildOwner(build).username);

export const modificationCount = ({ modifications }: Raw) => (Array.isArray(modifications) ? modifications.length : 0);

/** The id of a garage car's build, if it has one. */
export const buildOf = ({ sharedBuildId }: Raw) => (text(sharedBuildId).length >= 8 ? text(sharedBuildId) : null);

export const buildRoute = (id: string) => ({ pathname: "/build/[id]", params: { id } }) as const;
