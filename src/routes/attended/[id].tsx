export { PastMeetScreen as default } from "@/meets/attended/PastMeetScreen";
