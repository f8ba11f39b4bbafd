import { parseJson } from "@/lib/read";
import { createStore, type Store } from "@/lib/store";
import { readText, removeFile, writeText } from "@/platform/files";

// What members have written and not sent lies on the device, a file for each: it outlives a restart and a switch.

/** The draft that was left alone longest makes room. */
const MOST = 20;

/** By what they are about, the latest last. */
type All = ReadonlyMap<string, string>;
export type Drafts = Store<All> & { change: (how: (all: All) => All) => void };

const opened = new Map<string, Drafts>();

const fileOf = (member: string) => `drafts.${member.replace(/[^\w-]/g, "_")}.json`;

function read(member: string) {
  try {
    const pairs: [string, unknown][] = JSON.parse(readText("document", fileOf(member)) ?? "[]");
    return new Map(pairs.filter((pair): pair is [string, string] => typeof pair[1] === "string"));
  } catch {
    return new Map<string, string>();
  }
}

function write(member: string, drafts: All) {
  try {
    if (drafts.size > 0) writeText("document", fileOf(member), JSON.stringify([...drafts]));
    else removeFile("document", fileOf(member));
  } catch {} // on a full device they last as long as the app runs
}

/** Guests have none. */
const NOBODYS: Drafts = { ...createStore<All>(new Map()), change() {} };

export function draftsOf(member: string | undefined) {
  if (!member) return NOBODYS;
  const known = opened.get(member);
  if (known) return known;
  const drafts: Drafts = {
    ...createStore<All>(read(member)),
    change(how) {
      // Another tab of the browser may have written since: the file takes the change, not what this one holds.
      if (opened.get(member) === drafts) write(member, how(read(member)));
      drafts.set(how(drafts.get()));
    },
  };
  opened.set(member, drafts);
  return drafts;
}

const triedOf = (about: string) => `tried/${about}`;

/** An empty draft is none, and what was noted of it goes too. */
export function keepDraft(drafts: Drafts, about: string, draft: string) {
  drafts.change((all) => {
    const others = [...all].filter(([one]) => one !== about && (draft || one !== triedOf(about)));
    return new Map(draft ? [...others.slice(1 - MOST), [about, draft]] : others);
  });
}

/** What was noted when this draft was first sent. It may have arrived then, with only the answer lost. */
export const firstTry = (drafts: Drafts, about: string) => parseJson(drafts.get().get(triedOf(about)));

export function noteTry(drafts: Drafts, about: string, note: number | string[]) {
  if (firstTry(drafts, about) === null) keepDraft(drafts, triedOf(about), JSON.stringify(note));
}

/** For whoever signs out. A send that fails afterwards can't bring them back. */
export function forgetDrafts(member: string) {
  opened.delete(member);
  write(member, new Map());
}
