import { capturedLabel } from "@/ui/pictures/captured.rules";
import { formatScore, formatScoreLine } from "./scores.rules";
import { issueDistance, yearSpan } from "./takes.rules";

test("mileage, counts and dates are formatted", () => {
  expect(formatScore(7.25)).toBe("7.3");
  expect(formatScoreLine({ score: 7, takeCount: 12, verifiedCount: 1 })).toBe("7.0 · 12 takes · 1 verified owner");
  expect(formatScoreLine({ score: null, takeCount: 2, verifiedCount: 0 })).toBe("No takes yet");
  expect(yearSpan([2020, "2018", 2021.5])).toBe("2018–2020");
  expect(capturedLabel("2024-03-05T23:30:00-05:00")).toBe("Taken Mar 6, 2024");
  expect(capturedLabel("soon")).toBe("Capture date unknown");
  expect(issueDistance({ atKm: null, atMiles: 80000.4 })).toBe("at 80,000 mi");
});
