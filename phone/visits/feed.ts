import { GUEST, type Visits } from "../visit";

export const visits: Visits = {
  "/composer": [{}, { name: "for a build", query: () => ({ dest: "Build" }) }],
  "/forum/[id]": { id: ({ threads }) => threads[0]?.id },
  "/journey/[id]": { id: ({ entries }) => entries[0]?.id, as: ["marit", GUEST] },
  "/post/[id]": { id: ({ clubPosts }) => clubPosts[0]?.id },
};
