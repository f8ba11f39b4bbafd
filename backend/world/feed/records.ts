import type { Picture } from "../common";

/** A like, a bookmark, a hidden item or a comment. The content can be anything that has a type and an id. */
export type Interaction = {
  id: string;
  memberId: string;
  kind: "like" | "bookmark" | "hide" | "comment";
  contentType: string;
  contentId: string;
  words?: string;
  /** The id of the comment that this one replies to. */
  replyTo?: string;
  editedAt?: number;
  createdAt: number;
};

export type Thread = {
  id: string;
  authorId: string;
  title: string;
  words: string;
  /** The topic. A thread has either this or the car that it is `about`. */
  categoryId?: string;
  about?: { year?: number; make: string; model: string };
  pictures: Picture[];
  createdAt: number;
};

export type FeedRecords = {
  interactions: Interaction[];
  threads: Thread[];
};
