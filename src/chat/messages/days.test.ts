import type { ChatMessage } from "../types.rules";
import { dayKey, dayLabel, placeInThread } from "./days.rules";

const message = (fields: Partial<ChatMessage>): ChatMessage => ({
  id: "m",
  content: "Hi",
  senderUserId: "me",
  timestamp: 1000,
  ...fields,
});

test.each([
  ["17T00:00", /^Today$/],
  ["16T23:59", /^Yesterday$/],
  ["12T08:00", /^Saturday$/],
  ["11T23:00", /2026/],
])("the day label of December %s is %p", (day, label) => {
  const key = dayKey(message({ timestamp: 0, createdAt: `2026-12-${day}` }));
  expect(dayLabel(key, Date.parse("2026-12-17T10:00"))).toMatch(label);
});

test("a note stays with its shared item across midnight, while any other message starts a new day", () => {
  const [item, next] = ["16T23:59", "17T00:01"].map((day) => message({ timestamp: Date.parse(`2026-12-${day}`) })) as [
    ChatMessage,
    ChatMessage,
  ];
  expect(placeInThread({ ...next, noteFor: "m" }, item)).toEqual({ showDay: false, tucked: true, firstOfRun: false });
  expect(placeInThread(next, item)).toEqual({ showDay: true, tucked: false, firstOfRun: true });
});
