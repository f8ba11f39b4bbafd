import { PillButton } from "@/ui/kit/PillButton";
import type { FollowState } from "./follow.rules";

const labelOf = (following: boolean, name: string) => `${following ? "Unfollow" : "Follow"} ${name || "them"}`;

type Props = { state: FollowState; onPress: () => void; busy: boolean; compact?: boolean; name: string };

/** Without a haptic of its own, since `useFollowBell` gives one. */
export const FollowPill = ({ state: { following }, onPress, busy, compact = false, name }: Props) => (
  <PillButton
    label={following ? "Following" : "Follow"}
    aria-label={labelOf(following, name)}
    tone={following ? "green" : "filled"}
    size={compact ? "small" : "large"}
    haptic={false}
    disabled={busy}
    onPress={onPress}
  />
);

type RowProps = { following: boolean; name: string; busy?: boolean; onPress: () => void };

/** A smaller follow button for the end of a `ListRow`. */
export const RowFollowPill = ({ following, name, ...press }: RowProps) => (
  <PillButton
    {...press}
    label={following ? "FOLLOWING" : "FOLLOW"}
    aria-label={labelOf(following, name)}
    tone={following ? "filled" : "muted"}
    size="small"
    style={ROW_PILL}
  />
);

/** Wide enough for both labels, so that the row doesn't shift when the label changes. */
export const ROW_PILL = { minWidth: 104 };
