export { EditProfileScreen as default } from "@/members/edit/EditProfileScreen";
