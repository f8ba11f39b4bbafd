import type { ActionSignal } from "@/lib/deadline";
import { toUploadablePhoto } from "@/platform/photoPreparation";
import { type PickedPhoto, photoAccess } from "@/platform/photos";
import { saveClubBranding, uploadClubBrandingImage } from "@/services/clubs/profile";
import { useCutPhoto } from "@/ui/photos/useCutPhoto";
import { useToast } from "@/ui/toast/useToast";
import { useClubAction } from "../useClubAction";

export type Branding = { logoUrl: string | null; coverImage: string | null };
type Kind = keyof typeof PICTURES;

const PICTURES = {
  logo: { aspect: [1, 1], fileName: "club-photo", done: "Club photo updated" },
  cover: { aspect: [16, 9], fileName: "club-banner", done: "Banner updated" },
} satisfies Record<string, { aspect: [number, number]; fileName: string; done: string }>;

/** A club's photo and banner. Each is saved as soon as it is picked or removed. */
export function useClubLook(clubId: string, onChanged: (branding: Branding) => void) {
  const toast = useToast();
  const { run, busy, isBusy } = useClubAction();
  const { pickCut, editor } = useCutPhoto();

  const store = (kind: Kind, url: string | null, signal: ActionSignal) =>
    saveClubBranding(clubId, kind === "logo" ? { logoUrl: url } : { coverImage: url }, signal);

  async function upload(kind: Kind, photo: PickedPhoto, signal: ActionSignal) {
    const { uri, contentType } = await toUploadablePhoto(photo, PICTURES[kind].fileName);
    return store(kind, await uploadClubBrandingImage(clubId, uri, contentType, kind, signal), signal);
  }

  async function pick(kind: Kind) {
    if (!(await photoAccess())) return toast("Photo access is needed to pick a picture", "error");
    const photo = await pickCut(PICTURES[kind].aspect, 0.85);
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

  return { pick, clear, busy, isBusy, editor };
}
