export { ForumsScreen as default } from "@/feed/forums/ForumsScreen";
