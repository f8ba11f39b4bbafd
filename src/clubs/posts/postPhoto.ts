import { type PickedPhoto, toUploadablePhoto } from "@/platform/photoPreparation";
import { photoAccess, pickPhotos } from "@/platform/photos";
import { uploadClubImage } from "@/services/clubs/posts";
import { madeOnce } from "@/services/repeats";
import type { useToast } from "@/ui/toast/useToast";

/** Resolves to undefined when access is denied or the picker is cancelled. */
export async function pickPostPhoto(toast: ReturnType<typeof useToast>) {
  if (await photoAccess()) return (await pickPhotos({ quality: 0.8 }))[0];
  toast("Photo access is needed to add a picture", "error");
}

export const uploadPostPhoto = (clubId: string, photo: PickedPhoto) =>
  madeOnce(photo, async () => {
    const { uri, contentType } = await toUploadablePhoto(photo, "club-post");
    return uploadClubImage(clubId, uri, contentType);
  });
