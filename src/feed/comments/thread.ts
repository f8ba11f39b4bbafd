import { SENDING_MS, withDeadline, withTimeout } from "@/lib/deadline";
import { createStore } from "@/lib/store";
import { PATIENCE_MS } from "@/ui/load/useLoad";
import type { CommentStore, ThreadComment } from "../feed.rules";

type Shown = {
  /** Until `loaded`, these are only the member's new comments. */
  comments: readonly ThreadComment[];
  loaded: boolean;
  /**
   * Comments that are removed or being removed. A failed removal takes its comment out of this set, so that it shows
   * again.
   */
  removed: ReadonlySet<string>;
  loading: boolean;
};

let threads = 0;

const timeOf = ({ createdAt }: ThreadComment) => Date.parse(createdAt) || 0;

/** The comments of one item. Each item has a thread of its own, so that late responses can't reach another item. */
export function createThread(source: CommentStore) {
  const store = createStore<Shown>({ comments: [], loaded: false, removed: new Set(), loading: true });
  let changes = 0;
  let newestLoad = 0;

  const set = (change: Partial<Shown>) => store.set({ ...store.get(), ...change });
  const change = (update: (comments: readonly ThreadComment[]) => readonly ThreadComment[]) => {
    changes++;
    set({ comments: update(store.get().comments) });
  };

  async function load(): Promise<void> {
    const mine = ++newestLoad;
    if (!store.get().loaded) set({ loading: true });
    const before = changes;
    const found = await withTimeout(PATIENCE_MS, source.load()).catch(() => null);
    if (mine !== newestLoad) return;
    if (found && before !== changes) return load(); // the response may lack a comment added since
    set({ loading: false, ...(found && { loaded: true, comments: [...found].sort((a, b) => timeOf(a) - timeOf(b)) }) });
  }

  async function post(text: string, signal: AbortSignal) {
    const made = await source.create(text, signal);
    // A reload may have brought the comment before a retry succeeds.
    if (made) change((comments) => [...comments.filter(({ id }) => id !== made.id), made]);
    // Not awaited: when the reload is too slow, the posted comment would be reported as failed.
    if (!made || !store.get().loaded) void load();
  }

  async function save(id: string, text: string, signal: AbortSignal) {
    const answer = await source.edit?.(id, text, signal);
    const edited = { ...answer, content: answer?.content ?? text, isEdited: true };
    change((comments) => comments.map((one) => (one.id === id ? { ...one, ...edited } : one)));
  }

  async function remove(id: string) {
    set({ removed: new Set([...store.get().removed, id]) });
    try {
      await withDeadline(SENDING_MS, (signal) => source.remove(id, signal));
    } catch (error) {
      set({ removed: new Set([...store.get().removed].filter((one) => one !== id)) });
      throw error;
    }
  }

  return { key: `thread ${++threads}`, source, store, load, post, save, remove };
}
