/** The reasons for a report, in the order of the form. */
export const REASON_LABELS = {
  harassment: "Harassment or bullying",
  hate: "Hate speech",
  violence: "Violence or threats",
  sexual: "Sexual content",
  scam: "Scam or fraud",
  spam: "Spam",
  impersonation: "Impersonation",
  illegal: "Something illegal",
  other: "Something else",
};

export type ReportReason = keyof typeof REASON_LABELS;
