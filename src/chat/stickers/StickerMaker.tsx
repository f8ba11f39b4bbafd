import { createSticker } from "@/services/chat/stickers";
import { useAction } from "@/ui/load/useAction";
import { FramingEditor } from "@/ui/photos/framingEditor/FramingEditor";
import { DEFAULT_FRAMING, type Framing } from "@/ui/pictures/framing.rules";
import type { ChatToast } from "../thread/types";
import { stickerErrorText } from "./stickers.rules";

const FAILED = "Couldn't make that sticker.";

type Props = { uri: string; onMade: (url: string) => void; onCancel: () => void; toast: ChatToast };

/** Crops a photo and turns it into a sticker. After a failure it stays open with the same photo. */
export function StickerMaker({ uri, onMade, onCancel, toast }: Props) {
  const { run, busy } = useAction();

  const make = (framing: Framing) =>
    run((signal) => createSticker({ uri }, framing, signal), {
      failure: FAILED,
      deadline: null,
      onDone: ({ sticker }) => onMade(sticker.url),
      onError: (_, error) => toast(stickerErrorText(error, FAILED), "error"),
    });

  return (
    <FramingEditor
      visible
      slot="avatar"
      uri={uri}
      initial={DEFAULT_FRAMING}
      doneLabel="MAKE STICKER"
      saving={busy}
      onCancel={() => busy || onCancel()}
      onDone={make}
    />
  );
}
