import { enqueueToast, type ToastItem } from "./queue.rules";

const item = (msg: string, key: string | null = null, kind = "success"): ToastItem => ({ msg, kind, key });
const waiting = (words: string) => [...words].map((word) => item(word));

test.each([
  ["nothing shows", null, [], item("a"), "show", []],
  ["the same shows", item("a"), [], item("a"), "duplicate", []],
  ["the same shows, but others wait", item("a"), waiting("b"), item("a"), "queued", waiting("ba")],
  ["the same waits last", item("a"), waiting("b"), item("b"), "duplicate", waiting("b")],
  ["the same words failed", item("a"), [], item("a", null, "error"), "queued", [item("a", null, "error")]],
  ["its key shows", item("1", "K"), waiting("b"), item("2", "K"), "replace", waiting("b")],
  ["its key waits", item("a"), [item("1", "K"), item("b")], item("2", "K"), "queued", [item("2", "K"), item("b")]],
  ["the line is full", item("a"), waiting("bcdef"), item("g"), "queued", waiting("cdefg")],
] as const)("a new toast is queued, shown or merged when %s", (_name, current, others, next, action, line) => {
  expect(enqueueToast(current, others, next)).toMatchObject({ action, waiting: line });
});
