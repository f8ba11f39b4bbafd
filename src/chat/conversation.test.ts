import { presenceLabel } from "./conversation.rules";

test.each([
  [-5, "Active just now"],
  [59, "Active 59m ago"],
  [60, "Active 1h ago"],
  [47 * 60, "Active yesterday"],
  [7 * 24 * 60, ""],
])("a member last seen %i minutes ago is shown as %p", (minutes, label) =>
  expect(presenceLabel({ lastSeen: 1e12 - minutes * 60_000 }, 1e12).label).toBe(label),
);
