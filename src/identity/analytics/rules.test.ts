import { plainProps, screenNameFromSegments, scrubEvent, scrubProperties } from "./properties.rules";
import { onboardingSaveReason, signupCodeFailReason, signupFailReason } from "./reasons.rules";
import {
  commerceKind,
  listingKind,
  onboardingStepAt,
  personProperties,
  priceBand,
  resultsBand,
  stepTimeBand,
} from "./vocabulary.rules";

test.each<[(value: never) => unknown, [unknown, unknown][]]>([
  [
    priceBand,
    [
      ["30", "25-100"],
      [25, "25-100"],
      [24.9, "<25"],
      [5000, "5000+"],
      [-1, null],
      ["free", null],
      [null, null],
    ],
  ],
  [
    resultsBand,
    [
      [0, "0"],
      [5, "1-5"],
      [6, "6-20"],
      [20, "6-20"],
      [21, "21+"],
      [-1, undefined],
      ["5", undefined],
    ],
  ],
  [
    stepTimeBand,
    [
      [4.9, "<5s"],
      ["?", "<5s"],
      ["12", "5-15s"],
      [179, "1-3m"],
      [180, "3m+"],
    ],
  ],
  [
    onboardingStepAt,
    [
      [0, null],
      [1, "location"],
      [7, "follow"],
      [8, null],
      [1.5, null],
      [-1, null],
    ],
  ],
  [
    commerceKind,
    [
      [[], "unknown"],
      [["c2c", "c2c"], "c2c"],
      [["c2c", "b2c"], "mixed"],
      [["b2c", "?"], "unknown"],
    ],
  ],
  [
    listingKind,
    [
      [null, "c2c"],
      [{ listedAs: { mode: "behalf" } }, "b2c"],
      [{ boothId: "7" }, "b2c"],
      [{ boothId: "" }, "c2c"],
    ],
  ],
  [
    screenNameFromSegments,
    [
      [["(tabs)", "index"], "/"],
      [["meet", "[id]"], "/meet/[id]"],
      [["some one", "x"], "/unknown"],
      [["a".repeat(200)], `/${"a".repeat(159)}`],
    ],
  ],
  [
    signupFailReason,
    [
      [{ type: "AliasExistsException" }, "email_taken"],
      [new Error("An account already exists"), "email_taken"],
      [{ type: "InvalidParameterException", message: "Invalid email address format." }, "invalid_email"],
      [{ type: "LimitExceededException" }, "rate_limited"],
      ["CANCELLED", "cancelled"],
      [new TypeError("Failed to fetch"), "network"],
      [new Error("wren@example.org is odd"), "other"],
    ],
  ],
  [
    signupCodeFailReason,
    [
      [{ code: "ExpiredCodeException" }, "expired"],
      [{ message: "Too many tries" }, "rate_limited"],
    ],
  ],
  [
    onboardingSaveReason,
    [
      [new Error("Request timed out"), "network"],
      [null, "save_failed"],
    ],
  ],
])("%p is reduced to a coarse value", (rule, cases) => {
  for (const [value, told] of cases) expect([value, rule(value as never)]).toEqual([value, told]);
});

test("no personal data reaches the outside service", () => {
  const props = {
    "User-Name": "marit",
    first_name: "Marit",
    $email: 1,
    said: "write to marit@example.org!",
    makes: "a".repeat(300),
    count: Number.NaN,
    list: [1],
    ok: null,
  };
  expect(scrubProperties(props)).toEqual({ makes: "a".repeat(200), ok: null });
  expect(Object.keys(plainProps(props))).toEqual(["User-Name", "first_name", "$email", "said", "makes", "ok"]);

  expect(
    scrubEvent({
      event: "Application Opened",
      properties: { url: "zentrova://member/marit", $set: { name: "Marit", plan: [1] }, title: "Opened" },
      $set_once: { handle: "marit" },
    }),
  ).toEqual({
    event: "Application Opened",
    properties: { opened_from_link: true, $set: { plan: [1] }, title: "Opened" },
    $set_once: {},
  });
  expect(personProperties({ accountType: " Business ", groups: ["AdminPanel"] })).toEqual({
    account_type: "business",
    is_staff: true,
  });
  expect(personProperties({ accountType: "marit@example.org", groups: [] })).toEqual({
    account_type: null,
    is_staff: false,
  });
});
