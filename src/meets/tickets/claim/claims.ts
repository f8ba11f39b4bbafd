import { retryMayHelp } from "@/lib/errors";
import { memberCache } from "@/lib/memberCache";
import { listHeldTickets } from "@/services/tickets/heldTickets";
import { claimTicketTransfer, getTicketTransferOffer } from "@/services/tickets/tickets";

/** Claims whose response was lost, as event ids by link token. The member may have received the ticket anyway. */
const unanswered = memberCache<string>();

/** Whether the link was refused because the member has already claimed its ticket. */
async function isMine(token: string, refusal: unknown) {
  const eventId = !retryMayHelp(refusal) && unanswered.get(token);
  return !!eventId && (await listHeldTickets()).some((ticket) => ticket.eventId === eventId);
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
  signal: AbortSignal,
) {
  const keep = unanswered.keeper();
  await claimTicketTransfer(token, given, signal).catch(async (error) => {
    if (await isMine(token, error)) return;
    if (retryMayHelp(error)) keep(token, eventId);
    throw error;
  });
}
