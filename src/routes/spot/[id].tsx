export { SpotDetail as default } from "@/spots/page/SpotDetail";
