import type { Picture } from "../common";

/** A like, a saved or hidden thing, or a comment, on anything that has a type and an id. */
export type Interaction = {
  id: string;
  memberId: string;
  kind: "like" | "bookmark" | "hide" | "comment";
  contentType: string;
  contentId: string;
  words?: string;
  /** The comment that this one answers. */
  replyTo?: string;
  editedAt?: number;
  createdAt: number;
};

export type Thread = {
  id: string;
  authorId: string;
  title: string;
  words: string;
  /** A topic, or a car. */
  categoryId?: string;
  about?: { year?: number; make: string; model: string };
  pictures: Picture[];
  createdAt: number;
};

export type FeedRecords = {
  interactions: Interaction[];
  threads: Thread[];
};
