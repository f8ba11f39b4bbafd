export { BuildEdit as default } from "@/garage/builds/edit/BuildEdit";
