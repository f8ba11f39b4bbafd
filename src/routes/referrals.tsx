export { ReferralsScreen as default } from "@/members/referrals/ReferralsScreen";
