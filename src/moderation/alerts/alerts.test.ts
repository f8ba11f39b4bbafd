import { staffAlertView, summaryLine } from "./alerts.rules";

test("a staff alert shows known facts first, and leaves out values that it can't display", () => {
  const view = staffAlertView({
    type: "staff_alert",
    title: "Needs attention: Refund failed",
    actionUrl: "https://WWW.zentrova.example/admin/money?x=1#top",
    createdAt: "soon",
    createdAtTimestamp: 0,
    metadata: {
      category: "money",
      summary: true,
      count: 1,
      windowMinutes: 60,
      details: {
        buyerId: "b",
        amountCents: 12345,
        currency: "cad",
        threshold: 5,
        comparison: ">=",
        Bad: 1,
        nested: {},
      },
    },
  });
  expect(view).toMatchObject({
    title: "Refund failed",
    severity: "genuine",
    firedAt: "1970-01-01T00:00:00.000Z",
    adminUrl: "https://zentrova.example/admin/money?x=1",
  });
  expect(view?.rows.map(({ label, value }) => `${label}: ${value}`)).toEqual([
    "Threshold: >= 5",
    "Amount: 123.45 CAD",
    "Buyer ID: b",
  ]);
  expect(summaryLine(view?.summary ?? null)).toBe("This summary stands for 1 alert in the last hour.");
});
