export { BlockedScreen as default } from "@/members/blocked/BlockedScreen";
