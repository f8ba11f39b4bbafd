import { SENDING_MS, withDeadline, withTimeout } from "@/lib/deadline";
import { createStore } from "@/lib/store";
import { PATIENCE_MS } from "@/ui/load/useLoad";
import type { CommentStore, ThreadComment } from "../feed.rules";

type Shown = {
  /** None until a load or a post has worked. */
  comments: readonly ThreadComment[] | null;
  /** Removed, or about to be. A removal that fails gives its comment back, where it was. */
  removed: ReadonlySet<string>;
  loading: boolean;
};

let threads = 0;

const timeOf = ({ createdAt }: ThreadComment) => Date.parse(createdAt) || 0;

/** One item's comments on screen. Another item gets another thread, so that no late answer finds its way there. */
export function createThread(source: CommentStore) {
  const store = createStore<Shown>({ comments: null, removed: new Set(), loading: true });
  let changes = 0;
  let newestLoad = 0;

  const set = (change: Partial<Shown>) => store.set({ ...store.get(), ...change });
  const change = (update: (comments: readonly ThreadComment[]) => readonly ThreadComment[]) => {
    changes++;
    set({ comments: update(store.get().comments ?? []) });
  };

  async function load(): Promise<void> {
    const mine = ++newestLoad;
    if (!store.get().comments) set({ loading: true });
    const before = changes;
    const found = await withTimeout(PATIENCE_MS, source.load()).catch(() => null);
    if (mine !== newestLoad) return;
    if (found && before !== changes) return load(); // it may lack what was said meanwhile
    set({ loading: false, ...(found && { comments: [...found].sort((a, b) => timeOf(a) - timeOf(b)) }) });
  }

  async function post(text: string, signal: AbortSignal) {
    const made = await source.create(text, signal);
    if (made) change((comments) => [...comments, made]);
    else await load();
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
