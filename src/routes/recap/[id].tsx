export { RecapScreen as default } from "@/meets/recaps/RecapScreen";
