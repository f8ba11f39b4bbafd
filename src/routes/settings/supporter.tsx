export { SupporterPerksScreen as default } from "@/members/perks/SupporterPerksScreen";
