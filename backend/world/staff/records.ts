/** What a member told the moderators, and what came of it. */
export type Report = {
  id: string;
  reporterId: string;
  reason: string;
  contentType: string;
  contentId: string;
  contentOwnerId?: string;
  contentOwnerName?: string;
  details?: string;
  snippet?: string;
  contextUrl?: string;
  /** The content as it was then. */
  snapshot?: Record<string, unknown>;
  resolution?: { action: string; note?: string; by: string; resolvedAt: number };
  createdAt: number;
};

/** A batch of usage events. Of members who share theirs it is kept whole, of all others only how often each came. */
export type Usage = {
  id: string;
  counts: Record<string, number>;
  memberId?: string;
  context?: Record<string, unknown>;
  events?: { id: string; name: string; ts: number; props: Record<string, unknown> }[];
  receivedAt: number;
};

export type SupportTicket = {
  id: string;
  memberId: string;
  subject: string;
  description: string;
  category?: string;
  createdAt: number;
};

export type StaffRecords = {
  supportTickets: SupportTicket[];
  reports: Report[];
  /** What the app told of its crashes. */
  crashes: Record<string, unknown>[];
  usage: Usage[];
};
