import type { ChatMessage } from "../types.rules";
import { createSheetsHost, offersOf } from "./sheetsHost";

const theirs: ChatMessage = { id: "m", senderUserId: "other", content: "Hi", timestamp: 1 };

function hostOf(current: ChatMessage) {
  const thread = {
    me: "me",
    latest: () => current,
    react: jest.fn(),
    startReply: jest.fn(),
    startEdit: jest.fn(),
    focusComposer: jest.fn(),
    retry: jest.fn(),
    discard: jest.fn(),
    attachPhoto: jest.fn(),
    sendSticker: jest.fn(),
  };
  const options = { factsOf: () => ({ canReact: true, canReply: true }), onReport: jest.fn(), toast: jest.fn() };
  return { thread, options, host: createSheetsHost(() => ({ thread, options })) };
}

test("a reply starts only after the overlay has closed, and a second tap on the closing menu does nothing", () => {
  const { host, thread, options } = hostOf(theirs);
  host.handle.onLongPress(theirs);
  host.act("reply", theirs);
  host.act("report", theirs);
  expect(thread.startReply).not.toHaveBeenCalled();
  host.closed();
  host.closed();
  expect(thread.startReply).toHaveBeenCalledTimes(1);
  expect(options.onReport).not.toHaveBeenCalled();
});

test.each([
  [{}, ["❤️"]],
  [{ reactions: { me: { emoji: "😂" } } }, ["❤️"]],
  [{ reactions: { me: { emoji: "❤️" } } }, [null]],
  [{ deleted: true }, []],
])("a double tap on a message that has since become %j reacts with %j", (change, emojis) => {
  const { host, thread } = hostOf({ ...theirs, ...change });
  host.handle.onDoubleTap(theirs);
  expect(thread.react.mock.calls.map(([, emoji]) => emoji)).toEqual(emojis);
});

test("the member's own deleted message has no menu and can't be swiped", () => {
  const gone = { ...theirs, senderUserId: "me", deleted: true };
  const { host, thread, options } = hostOf(gone);
  host.handle.onLongPress(gone);
  expect([host.store.get().shown, offersOf({ thread, options }, gone).actions]).toEqual([null, []]);
});
