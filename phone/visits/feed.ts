import type { Visits } from "../visit";

export const visits: Visits = {
  "/composer": [{}, { name: "for a build", query: () => ({ dest: "Build" }) }],
  "/forum/[id]": { id: ({ threads }) => threads[0]?.id },
  "/post/[id]": { id: ({ clubPosts }) => clubPosts[0]?.id },
};
