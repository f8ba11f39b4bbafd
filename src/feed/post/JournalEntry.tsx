import { PostDetail } from "./PostDetail";

/** Entries of a car's journal read as posts until journals have pages of their own. */
export const JournalEntry = () => <PostDetail inJournal />;
