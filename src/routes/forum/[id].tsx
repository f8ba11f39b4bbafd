export { ThreadScreen as default } from "@/feed/forums/ThreadScreen";
