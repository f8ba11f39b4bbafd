import { laterScreen } from "@/shell/laterScreen";

export default laterScreen("JournalEntry");
