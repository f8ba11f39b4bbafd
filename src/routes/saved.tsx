export { SavedScreen as default } from "@/feed/saved/SavedScreen";
