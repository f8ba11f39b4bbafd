export { ClaimCarScreen as default } from "@/spots/claim/ClaimCarScreen";
