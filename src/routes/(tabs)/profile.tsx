export { ProfileScreen as default } from "@/profile/own/ProfileScreen";
