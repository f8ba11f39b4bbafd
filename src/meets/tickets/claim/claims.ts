import { isRefusal } from "@/lib/errors";
import { memberCache } from "@/lib/memberCache";
import { listHeldTickets } from "@/services/tickets/heldTickets";
import { claimTicketTransfer, getTicketTransferOffer } from "@/services/tickets/tickets";

/** Claims whose answer was lost: the event by the link's token. The ticket may be the member's all the same. */
const unanswered = memberCache<string>();

/** Whether a link was refused because the member's own claim has used it up. */
async function isMine(token: string, refusal: unknown) {
  const eventId = isRefusal(refusal) && unanswered.get(token);
  return !!eventId && (await listHeldTickets()).some((ticket) => ticket.eventId === eventId);
}

/** The offer behind a link, or null when its ticket is the member's already. */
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
    if (!isRefusal(error)) keep(token, eventId);
    throw error;
  });
}
