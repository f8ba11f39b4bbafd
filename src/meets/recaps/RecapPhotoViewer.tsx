import { Lightbox } from "@/ui/pictures/lightbox/Lightbox";
import { afterModalLeaves } from "@/ui/sheet/afterModalLeaves";
import { openTaggedCar, openTaggedMember } from "./openRecap";
import { RecapTagChips } from "./RecapTagChips";
import type { RecapTag } from "./tags.rules";

type Props = { images: string[]; tags: RecapTag[][]; startIndex: number; onClose: () => void };

/** Shows a recap's photos in full screen, each with its tags. */
export function RecapPhotoViewer({ tags, ...lightbox }: Props) {
  async function leaveFor(open: () => void) {
    lightbox.onClose();
    await afterModalLeaves();
    open();
  }

  return (
    <Lightbox
      {...lightbox}
      footer={(index) => (
        <RecapTagChips
          dark
          tags={tags[index] ?? []}
          onMember={(tag) => leaveFor(() => openTaggedMember(tag))}
          onCar={(tag) => leaveFor(() => openTaggedCar(tag))}
        />
      )}
    />
  );
}
