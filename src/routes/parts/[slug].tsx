export { PartScreen as default } from "@/garage/parts/PartScreen";
