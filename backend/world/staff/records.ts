/** A member's report to the moderators, with their decision. */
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
  /** The content at the time of the report. */
  snapshot?: Record<string, unknown>;
  resolution?: { action: string; note?: string; by: string; resolvedAt: number };
  createdAt: number;
};

/**
 * A batch of usage events. It is stored in full only for members who agreed. For all others, only the number of each
 * event is.
 */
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
  /** The app's crash reports. */
  crashes: Record<string, unknown>[];
  usage: Usage[];
};
