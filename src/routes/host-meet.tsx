export { HostMeetScreen as default } from "@/meets/hosting/create/HostMeetScreen";
