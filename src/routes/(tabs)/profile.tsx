export { ProfileScreen as default } from "@/members/profile/own/ProfileScreen";
