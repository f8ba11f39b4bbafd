export { CruiseBuildScreen as default } from "@/cruise/routes/form/CruiseBuildScreen";
