export { SpotNewScreen as default } from "@/spots/editor/SpotNewScreen";
