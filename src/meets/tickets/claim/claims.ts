import type { ActionSignal } from "@/lib/deadline";
import { retryMayHelp } from "@/lib/errors";
import { memberCache } from "@/lib/memberCache";
import { listHeldTickets } from "@/services/tickets/heldTickets";
import { claimTicketTransfer, getTicketTransferOffer } from "@/services/tickets/tickets";

type Claim = {
  eventId: string;
  /** The ids of the tickets that the member had before. */
  held: readonly string[];
};

/** Claims whose response was lost, by link token. The member may have received the ticket anyway. */
const unanswered = memberCache<Claim>();

const heldIds = async () => (await listHeldTickets()).map(({ id }) => id);

/** Whether the link was refused because the member has already claimed its ticket. */
async function isMine(token: string, refusal: unknown) {
  const claim = !retryMayHelp(refusal) && unanswered.get(token);
  if (!claim) return false;
  return (await listHeldTickets()).some(({ id, eventId }) => eventId === claim.eventId && !claim.held.includes(id));
}

/** The offer behind a link. Resolves to null when the member already has its ticket. */
export const loadOffer = (token: string) =>
  getTicketTransferOffer(token).catch(async (error) => {
    if (await isMine(token, error)) return null;
    throw error;
  });

export async function claimTicket(
  token: string,
  eventId: string,
  given: Parameters<typeof claimTicketTransfer>[1],
  signal: ActionSignal,
) {
  const keep = unanswered.keeper();
  const held = unanswered.get(token)?.held ?? (await heldIds().catch(() => null));
  await claimTicketTransfer(token, given, signal).catch(async (error) => {
    if (await isMine(token, error)) return;
    if (held && retryMayHelp(error)) keep(token, { eventId, held });
    throw error;
  });
}
