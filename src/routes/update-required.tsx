export { UpdateRequiredRoute as default } from "@/shell/updates/UpdateRequiredScreen";
