export { ApplyToMeet as default } from "@/meets/apply/ApplyScreen";
