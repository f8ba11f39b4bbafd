import { resendState } from "./invites.rules";

test("the wait before an invite can be resent is rounded up to hours", () => {
  const labelAt = (resendAvailableAt: string) => resendState({ canResend: true, resendAvailableAt }, 0).label;
  expect(["1970-01-01T01:30:00Z", "soon"].map(labelAt)).toEqual(["Resend in 2h", "Resend"]);
});
