export { BuildsScreen as default } from "@/garage/builds/tab/BuildsScreen";
