export { PrivacyZonesScreen as default } from "@/cruise/zones/PrivacyZonesScreen";
