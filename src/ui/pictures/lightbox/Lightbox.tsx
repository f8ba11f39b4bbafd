import { lazy, type ReactNode, Suspense } from "react";

const LightboxScreen = lazy(() => import("./LightboxScreen"));

type OwnerAction = (url: string, index: number) => void;

export type LightboxProps = {
  images: string[];
  /** The photo shown first. */
  startIndex?: number;
  onClose: () => void;
  captions?: (string | null | undefined)[];
  /** What the photos' owner may do with the one that shows. */
  owner?: { onSetCover?: OwnerAction; onShare?: OwnerAction; onDelete?: OwnerAction };
  /** More about a photo, above its caption. */
  footer?: (index: number) => ReactNode;
};

/** Photos over the whole screen. Draw it while it is open. */
export function Lightbox(props: LightboxProps) {
  if (!props.images.length) return null;
  return (
    <Suspense>
      <LightboxScreen {...props} />
    </Suspense>
  );
}
