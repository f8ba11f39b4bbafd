export { JourneyEntryScreen as default } from "@/garage/journal/entry/JourneyEntryScreen";
