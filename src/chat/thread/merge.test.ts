import type { ChatMessage } from "../types.rules";
import { mergePolled, withFields } from "./merge.rules";

const at = (timestamp: number, more?: Partial<ChatMessage>) => ({
  id: `m${timestamp}`,
  content: "",
  timestamp,
  ...more,
});

test("a page keeps older, just sent and unsent messages, and removes those that the service has deleted", () => {
  const held = [at(1), at(5), at(6), at(9, { status: "failed" }), at(8)];
  const merged = mergePolled([at(5), at(7), at(7)], held, new Map([["m8", 0]]));
  expect(merged.map(({ id }) => id)).toEqual(["m1", "m5", "m7", "m8", "m9"]);
});

test("the response to a change keeps who has read the message", () => {
  const held = at(1, { readBy: ["me", "a"], readByCount: 5, editedAt: "then" });
  expect(withFields(held, { content: "new", readBy: ["me"], editedAt: undefined })).toEqual({
    ...held,
    content: "new",
  });
});
