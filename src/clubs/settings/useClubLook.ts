import { toUploadablePhoto } from "@/platform/photoPreparation";
import { type PickedPhoto, photoAccess, pickPhotos, toJpeg } from "@/platform/photos";
import { saveClubBranding, uploadClubBrandingImage } from "@/services/clubs/profile";
import { useToast } from "@/ui/toast/useToast";
import { useClubAction } from "../useClubAction";
import { centredCrop } from "./settings.rules";

export type Branding = { logoUrl: string | null; coverImage: string | null };
type Kind = keyof typeof PICTURES;

const PICTURES = {
  logo: { aspect: 1, fileName: "club-photo", done: "Club photo updated" },
  cover: { aspect: 16 / 9, fileName: "club-banner", done: "Banner updated" },
};

/** The system's own cropping is always square on iOS and missing in browsers. A GIF would lose its motion. */
async function cropped(photo: PickedPhoto, aspect: number): Promise<PickedPhoto> {
  const { uri, width, height, mimeType } = photo;
  if (!width || !height || mimeType === "image/gif") return photo;
  const result = await toJpeg(uri, { crop: centredCrop(width, height, aspect), quality: 1 });
  return { ...photo, uri: result.uri, width: result.width, height: result.height, mimeType: "image/jpeg" };
}

/** A club's photo and banner, each stored as soon as it is picked or removed. */
export function useClubLook(clubId: string, onChanged: (branding: Branding) => void) {
  const toast = useToast();
  const { run, busy, isBusy } = useClubAction();

  const store = (kind: Kind, url: string | null, signal: AbortSignal) =>
    saveClubBranding(clubId, kind === "logo" ? { logoUrl: url } : { coverImage: url }, signal);

  async function upload(kind: Kind, photo: PickedPhoto, signal: AbortSignal) {
    const { aspect, fileName } = PICTURES[kind];
    const { uri, contentType } = await toUploadablePhoto(await cropped(photo, aspect), fileName);
    return store(kind, await uploadClubBrandingImage(clubId, uri, contentType, kind, signal), signal);
  }

  async function pick(kind: Kind) {
    if (!(await photoAccess())) return toast("Photo access is needed to pick a picture", "error");
    const [photo] = await pickPhotos({ quality: 0.85 });
    if (!photo?.uri) return;
    await run((signal) => upload(kind, photo, signal), {
      key: kind,
      deadline: null,
      failure: "Could not update the picture",
      onDone(branding) {
        onChanged(branding);
        toast(PICTURES[kind].done);
      },
    });
  }

  const clear = (kind: Kind) =>
    run((signal) => store(kind, null, signal), { key: kind, failure: "Could not remove it", onDone: onChanged });

  return { pick, clear, busy, isBusy };
}
