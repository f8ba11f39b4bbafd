export { TicketsScreen as default } from "@/meets/tickets/held/TicketsScreen";
