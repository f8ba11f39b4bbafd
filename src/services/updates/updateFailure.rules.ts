import { record } from "@/lib/read";

const UPDATE_FAILURES = [
  "cancelled",
  "network",
  "no-space",
  "http",
  "verify",
  "unverifiable",
  "no-installer",
  "install-failed",
  "unknown",
] as const;
export type UpdateFailure = (typeof UPDATE_FAILURES)[number];

export class UpdateError extends Error {
  override name = "UpdateError";
  constructor(
    readonly kind: UpdateFailure,
    message: string = kind,
  ) {
    super(message);
  }
}

// Parts of error messages, in lower case. The first match decides, since an aborted request also mentions the network.
const SIGNS: [UpdateFailure, RegExp][] = [
  ["no-space", /enospc|no space left|not enough space|not enough free space|insufficient storage|disk full/],
  ["no-installer", /activitynotfound|no activity found|unable to find explicit activity|no app can|no installer/],
  ["cancelled", /abort|cancel/],
  [
    "network",
    /network|unable to resolve host|failed to connect|timed out|timedout|time out|timeout|connection|socket|unreachable|ssl|eof|unexpected end of stream|offline/,
  ],
];

export function classifyUpdateError(error: unknown): UpdateFailure {
  const { kind } = error instanceof UpdateError ? error : record(error);
  const known = UPDATE_FAILURES.find((one) => one === kind);
  if (known) return known;

  const said = error instanceof Error ? `${error.name} ${error.message}` : String(error ?? "");
  return SIGNS.find(([, sign]) => sign.test(said.toLowerCase()))?.[0] ?? "unknown";
}

type Copy = { title: string; message: string; retry: boolean; browser: boolean };

const COPY: Record<Exclude<UpdateFailure, "cancelled">, Copy> = {
  network: {
    title: "Download interrupted",
    message: "The connection dropped before the update finished. Try again, or download it in your browser.",
    retry: true,
    browser: true,
  },
  "no-space": {
    title: "Not enough space",
    message:
      "Your phone doesn’t have room for the update. Free up some space and try again, or download it in your browser.",
    retry: true,
    browser: true,
  },
  http: {
    title: "Update unavailable",
    message: "The update couldn’t be downloaded right now. Try again in a bit, or download it in your browser.",
    retry: true,
    browser: true,
  },
  verify: {
    title: "Download didn’t check out",
    message:
      "The downloaded file didn’t match the published update, so it was deleted and nothing was installed. Download it in your browser instead.",
    retry: true,
    browser: true,
  },
  unverifiable: {
    title: "Download in your browser",
    message: "This update can’t be checked inside the app. Download it in your browser instead.",
    retry: false,
    browser: true,
  },
  "no-installer": {
    title: "Couldn’t open the installer",
    message:
      "Your phone didn’t open its installer for the update. Download it in your browser and open it from your downloads.",
    retry: false,
    browser: true,
  },
  "install-failed": {
    title: "Android didn’t install it",
    message:
      "The installer stopped before the update went in. Try again, or download it in your browser and open it from your downloads.",
    retry: true,
    browser: true,
  },
  unknown: {
    title: "Update failed",
    message: "Something went wrong updating the app. Download it in your browser instead.",
    retry: true,
    browser: true,
  },
};

/** A cancelled update needs no message. */
export const failureCopy = (kind: UpdateFailure) => (kind === "cancelled" ? null : (COPY[kind] ?? COPY.unknown));
