export type SpotRef = { id: string; name: string; city?: string | null; state?: string | null };

type Props = {
  value: SpotRef | null;
  onChange: (spot: SpotRef | null) => void;
  /** A new spot needs a photo. */
  hasPhotos?: boolean;
};

/** Where a post's photos were taken. There are no photo spots to pick from yet. */
export function SpotField(_props: Props) {
  return null;
}
