export { ManageMeet as default } from "@/meets/hosting/console/ManageMeet";
