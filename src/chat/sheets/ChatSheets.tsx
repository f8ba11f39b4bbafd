import { useStore } from "@/lib/store";
import { useKeyedLoad } from "@/ui/load/useLoad";
import { Sheet } from "@/ui/sheet/Sheet";
import { EDIT_WINDOW_MS } from "../messages/actions.rules";
import { sentAtMs } from "../messages/times.rules";
import { QUICK_REACTIONS } from "../reactions/emoji.rules";
import { StickerMaker } from "../stickers/StickerMaker";
import { StickerTray } from "../stickers/StickerTray";
import type { Anchor, ChatMessage } from "../types.rules";
import { AttachMenu } from "./AttachMenu";
import { EmojiGrid } from "./EmojiGrid";
import { MessageActionsSheet } from "./MessageActionsSheet";
import { previewOf } from "./MessagePreview";
import { offersOf, type SheetsHost, type SheetsScreen } from "./sheetsHost";
import { WhoReactedSheet } from "./WhoReactedSheet";

type Props = SheetsScreen & { host: SheetsHost };
type MessageProps = Props & { message: ChatMessage; frame: { open: boolean; onClose(): void; onClosed(): void } };

/** The sheet that is open. Each opening mounts it anew, so that it starts with fresh state. */
export function ChatSheets(props: Props) {
  const { host, thread, options } = props;
  const { shown, open } = useStore(host.store, (state) => state);
  const frame = { open, onClose: host.close, onClosed: host.closed };
  const { onStartPoll, onPickItem, toast } = options;

  switch (shown?.name) {
    case "actions":
      return <Actions {...props} frame={frame} message={shown.message} anchor={shown.anchor} />;
    case "who":
      return <WhoReacted key={shown.message.id} {...props} frame={frame} message={shown.message} emoji={shown.emoji} />;
    case "emoji":
      return (
        <EmojiGrid
          {...frame}
          mine={offersOf(props, shown.message).mine}
          onPick={(emoji) => host.closeAnd(() => host.toggleReaction(shown.message, emoji))}
        />
      );
    case "attach":
      return (
        <Sheet key="attach" {...frame}>
          <AttachMenu
            onPhoto={() => host.closeThen(thread.attachPhoto)}
            onPoll={onStartPoll && (() => host.closeThen(onStartPoll))}
            onPickItem={onPickItem && ((item) => host.closeAnd(() => onPickItem(item)))}
          />
        </Sheet>
      );
    case "stickers":
      return (
        <Sheet key="stickers" {...frame}>
          <StickerTray
            onPick={(url) => host.closeAnd(() => thread.sendSticker(url))}
            onMake={() => host.closeThen(host.pickStickerPhoto)}
            toast={toast}
          />
        </Sheet>
      );
    case "framing":
      return (
        <StickerMaker
          uri={shown.uri}
          onCancel={host.closed}
          onMade={(url) => {
            host.closed();
            thread.sendSticker(url);
          }}
          toast={toast}
        />
      );
    default:
      return null;
  }
}

function Actions({ host, frame, message, anchor, ...screen }: MessageProps & { anchor?: Anchor | null }) {
  const { actions, canReact, mine } = offersOf(screen, message);
  const reactions = {
    quick: QUICK_REACTIONS,
    mine,
    onPick: (emoji: string) => host.closeAnd(() => host.toggleReaction(message, emoji)),
    onMore: () => host.closeThen(() => host.show({ name: "emoji", message })),
  };
  return (
    <MessageActionsSheet
      {...frame}
      preview={previewOf(message, screen.thread.me, screen.options.authorOf?.(message))}
      actions={actions}
      reactions={canReact ? reactions : null}
      editDeadline={sentAtMs(message) + EDIT_WINDOW_MS}
      anchor={anchor}
      onAction={(key) => host.act(key, message)}
    />
  );
}

function WhoReacted({ host, thread, options, frame, message, emoji }: MessageProps & { emoji: string | null }) {
  const { fetchReactions, onOpenProfile } = options;
  const load = useKeyedLoad(async () => fetchReactions?.(message), [message.id]);
  return (
    <WhoReactedSheet
      {...frame}
      groups={load.data ?? []}
      loading={load.loading}
      error={load.failed ? "Couldn't load who reacted." : null}
      initialTab={emoji}
      me={thread.me}
      onRetry={load.reload}
      onPerson={({ username }) => username && host.closeThen(() => onOpenProfile?.(username))}
    />
  );
}
