import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { joinLeave } from "@/lib/leave";
import { confirmLeave, leaveWarning } from "./confirmLeave";
import { DialogHost } from "./DialogHost";

test("the warning lists what would end, the drive first", () => {
  expect(leaveWarning({ trip: true, lobby: false, followMe: true }, "switch")).toEqual({
    title: "Switch accounts?",
    body: "The drive you are recording ends without being saved.\nYour follow-me link stops working.",
    confirm: "Switch",
  });
});

test("with nothing running, no question is asked", async () => {
  const stop = joinLeave({
    blocker: "trip",
    running: async () => {
      throw new Error("Can't tell");
    },
    end() {},
  });
  expect(await confirmLeave("signout")).toBe(true);
  stop();
});

test.each([
  ["Sign out", true],
  ["Cancel", false],
  [null, false],
])("with a drive running, pressing %s resolves to %s", async (button, leaves) => {
  const stop = joinLeave({ blocker: "trip", running: () => true, end() {} });
  render(<DialogHost />);
  const answer = confirmLeave("signout");
  const words = await screen.findByText(/^The drive/);
  if (button) fireEvent.press(screen.getByRole("button", { name: button }));
  else fireEvent(words, "requestClose");
  expect(await answer).toBe(leaves);
  await waitFor(() => expect(screen.queryByText(/^The drive/)).toBeNull());
  stop();
});
