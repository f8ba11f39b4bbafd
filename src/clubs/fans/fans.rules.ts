import { type Raw, record, text } from "@/lib/read";

export type ClubFanRow = ReturnType<typeof fanRowOf>;

export function fanRowOf(fan: Raw) {
  const { accountGone, verified } = record(fan.user);
  return {
    id: String(fan.userId),
    username: (!accountGone && text(fan.username)) || null,
    displayName: text(fan.displayName) || text(fan.username) || "Member",
    avatar: text(fan.avatar) || null,
    verified: verified === true,
    memberType: fan.memberType ?? null,
    isVerifiedEmployee: fan.isVerifiedEmployee === true,
    supporter: fan.supporter || null,
    level: typeof fan.level === "number" ? fan.level : null,
    ...(typeof fan.trueLevel === "number" && { trueLevel: fan.trueLevel }),
    ...(typeof fan.levelTitle === "string" && { levelTitle: fan.levelTitle }),
    viewerFollows: fan.viewerFollows === true,
    noFollow: fan.isViewer === true || !!accountGone,
  };
}
