export { NewBuildScreen as default } from "@/garage/builds/new/NewBuildScreen";
