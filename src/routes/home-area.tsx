export { HomeAreaScreen as default } from "@/members/homeArea/HomeAreaScreen";
