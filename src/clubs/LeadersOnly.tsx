import { StateMessage } from "@/ui/state/StateMessage";

/** Shown instead of a screen that only a club's leaders may see. */
export const LeadersOnly = ({ body }: { body: string }) => (
  <StateMessage icon="lock-closed-outline" title="For the club’s leadership" body={body} />
);
