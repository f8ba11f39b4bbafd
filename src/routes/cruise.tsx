export { CruiseScreen as default } from "@/cruise/routes/list/CruiseScreen";
