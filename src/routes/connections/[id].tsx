export { ConnectionsScreen as default } from "@/members/connections/ConnectionsScreen";
