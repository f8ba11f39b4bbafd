export { JournalNewScreen as default } from "@/garage/journal/editor/JournalNewScreen";
