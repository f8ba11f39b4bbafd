import { tap } from "@/platform/haptics";
import { type BlockedAccount, listBlocked, setBlocked } from "@/services/users/blocks";
import { confirmed } from "@/ui/dialog/confirmed";
import { useAction } from "@/ui/load/useAction";
import { useLoad } from "@/ui/load/useLoad";
import { useToast } from "@/ui/toast/useToast";

export function useBlocked() {
  const load = useLoad(listBlocked, []);
  const { run, isBusy } = useAction(load.refresh);
  const toast = useToast();

  async function unblock({ userId, name }: BlockedAccount) {
    tap();
    if (!(await confirmed(`Unblock ${name}?`, "They will be able to message you again.", "Unblock"))) return;

    await run((signal) => setBlocked(userId, false, signal), {
      key: userId,
      failure: "Try again.",
      onDone() {
        load.update((accounts) => accounts.filter((account) => account.userId !== userId));
        toast(`${name} unblocked`);
      },
      title: "Could not unblock",
    });
  }

  return { load, unblock, isBusy };
}
