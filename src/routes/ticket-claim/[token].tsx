export { ClaimTicket as default } from "@/meets/tickets/claim/ClaimTicket";
