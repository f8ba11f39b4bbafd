import { requestToJoin } from "@/services/meets/access";
import { useAction } from "@/ui/load/useAction";
import { useToast } from "@/ui/toast/useToast";
import type { MeetEdits } from "../page/useMeet";

/** Asks the host of a private meet to let the member in, when they opened it through a shared link. */
export function useJoinRequest(meetId: string, shareGrant: string | null, edits: MeetEdits) {
  const toast = useToast();
  const { run, busy } = useAction(edits.refresh);

  function ask() {
    if (!shareGrant) return;
    const sent = run((signal) => requestToJoin(meetId, shareGrant, signal), {
      failure: "Couldn't send your request. Try again.",
      onDone(status) {
        edits.patch(() => ({ joinRequest: { status } }));
        if (status === "pending") toast("Request sent. The host will get a notification.");
        if (status === "approved") edits.refresh();
      },
    });
    void edits.change(sent);
  }

  return { ask, busy };
}
