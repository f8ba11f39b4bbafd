import { reportSnippetOf } from "./snippet.rules";

test("a report quotes a voice note's file and a poll's options", () => {
  expect(reportSnippetOf({ type: "voice", voice: { url: "u", durationMs: 59_500 } })).toBe("Voice message (1:00): u");
  const poll = { question: "When?", options: [{ id: "a", text: "Now" }, { text: "No id" }] };
  expect(reportSnippetOf({ type: "poll", poll })).toBe("Poll: When?\n- Now");
});
