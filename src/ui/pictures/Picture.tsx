import { Image, type ImageProps } from "expo-image";

type Passed = "style" | "contentPosition" | "blurRadius" | "accessible" | "accessibilityLabel" | "testID";

export type PictureProps = Pick<ImageProps, Passed> & {
  source: string | number | null;
  contentFit?: "cover" | "contain" | "fill" | "none" | "scale-down";
  recyclingKey: string | null;
  /** How long it takes to appear, in milliseconds. */
  transition: number;
  onLoad?: (size?: { width: number; height: number }) => void;
  onError?: () => void;
};

/** One picture at one address. */
export const Picture = ({ onLoad, ...props }: PictureProps) => (
  <Image
    // Smart Invert would show a photo as its negative.
    accessibilityIgnoresInvertColors
    {...props}
    draggable={false}
    cachePolicy="memory-disk"
    onLoad={({ source }) => onLoad?.(source?.width ? { width: source.width, height: source.height } : undefined)}
  />
);
