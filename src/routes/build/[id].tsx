export { BuildDetail as default } from "@/garage/builds/page/BuildDetail";
