export { SupporterPerksScreen as default } from "@/members/extras/SupporterPerksScreen";
