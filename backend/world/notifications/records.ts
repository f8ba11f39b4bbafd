/** A notification in a member's inbox. Services add them with `notify`. */
export type Notification = {
  id: string;
  memberId: string;
  /** "follow", "meet_cancelled" and so on: it selects the row's icon. */
  type: string;
  title: string;
  message?: string;
  /** The web path that opens on a tap. */
  actionUrl?: string;
  /** The member who caused it. */
  actorId?: string;
  /** The details of a staff alert. */
  metadata?: Record<string, unknown>;
  isRead: boolean;
  createdAt: number;
};

/** A device that receives a member's pushes. Each platform has its own push service and tokens. */
/** Each platform has a push service of its own, which takes only its own tokens. */
export type PushToken = { id: string; memberId: string; token: string; platform: string };

export type NotificationRecords = {
  pushTokens: PushToken[];
  notifications: Notification[];
};
