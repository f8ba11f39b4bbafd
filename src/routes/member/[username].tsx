export { MemberScreen as default } from "@/members/page/MemberScreen";
