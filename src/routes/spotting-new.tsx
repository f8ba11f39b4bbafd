export { SpotACarScreen as default } from "@/spots/spotting/SpotACarScreen";
