export { MemberScreen as default } from "@/profile/member/MemberScreen";
