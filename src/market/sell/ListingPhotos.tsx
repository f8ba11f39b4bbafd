import type { PickedPhoto } from "@/platform/photos";
import { Labelled } from "@/ui/kit/Field";
import { Strip } from "@/ui/kit/Strip";
import { Tappable } from "@/ui/kit/Tappable";
import { AddPhotoTile } from "@/ui/photos/AddPhotoTile";
import { PhotoTile } from "@/ui/photos/PhotoTile";
import { LISTING_PHOTOS_MAX } from "./sell.rules";

const TILE = 96;
const REMOVE = [{ name: "remove", label: "Remove" }];

type Props = { photos: PickedPhoto[]; onAdd: () => void; onRemove: (uri: string) => void };

/** The selected photos. They are uploaded after the listing was created. */
export function ListingPhotos({ photos, onAdd, onRemove }: Props) {
  return (
    <Labelled
      label="PHOTOS"
      hint="First photo is the cover. Long-press a photo to remove it. Listings with 3+ photos sell faster."
    >
      <Strip contained>
        {photos.map(({ uri }, index) => (
          <Tappable
            key={uri}
            role="button"
            aria-label={`Photo ${index + 1}`}
            haptic={false}
            onLongPress={() => onRemove(uri)}
            accessibilityActions={REMOVE}
            onAccessibilityAction={() => onRemove(uri)}
          >
            <PhotoTile uri={uri} side={TILE} cover={index === 0} />
          </Tappable>
        ))}
        {photos.length < LISTING_PHOTOS_MAX ? (
          <AddPhotoTile side={TILE} label="Add photo" caption="Add photo" onPress={onAdd} />
        ) : null}
      </Strip>
    </Labelled>
  );
}
