export { HomeAreaScreen as default } from "@/members/home/HomeAreaScreen";
