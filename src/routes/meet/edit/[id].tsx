export { EditMeet as default } from "@/meets/hosting/edit/EditMeet";
