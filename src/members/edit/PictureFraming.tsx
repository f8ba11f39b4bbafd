import { FramingEditor } from "@/ui/photos/framingEditor/FramingEditor";
import type { usePictures } from "./usePictures";

/** The window in which a member moves and zooms the banner or the photo. */
export function PictureFraming({ pictures }: { pictures: ReturnType<typeof usePictures> }) {
  const { framed, setFramed, frame } = pictures;
  const { url, framing } = pictures[framed ?? "cover"];
  return (
    <FramingEditor
      visible={!!framed && !!url}
      slot={framed ?? "cover"}
      uri={url ?? ""}
      initial={framing}
      onCancel={() => setFramed(null)}
      onDone={frame}
    />
  );
}
