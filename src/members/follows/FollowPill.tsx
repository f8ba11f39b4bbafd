import { PillButton } from "@/ui/kit/PillButton";
import { useToast } from "@/ui/toast/useToast";
import type { FollowState } from "./follow.rules";
import { pressFollow, useFollow } from "./useFollow";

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

type MemberProps = {
  id: string;
  name: string;
  /** Whether the member follows them according to the row's own response. */
  loaded: boolean;
  failure?: (on: boolean) => string;
  /** Called after each change that succeeded. */
  onChanged?: (on: boolean) => void;
  onError?: (error: unknown) => void;
};

const followFailure = (on: boolean) => `Could not ${on ? "follow" : "unfollow"} — try again`;

/** The `RowFollowPill` of a member, which follows and unfollows them. */
export function MemberFollowPill({ id, name, loaded, failure = followFailure, onChanged, onError }: MemberProps) {
  const { following, busy } = useFollow(id, loaded);
  const toast = useToast();

  function press() {
    const on = !following;
    void pressFollow(id, on).then(
      (done) => done && onChanged?.(on),
      (error) => {
        onError?.(error);
        toast(failure(on), "error");
      },
    );
  }

  return <RowFollowPill following={following} name={name} busy={busy} onPress={press} />;
}

/** Wide enough for both labels, so that the row doesn't shift when the label changes. */
const ROW_PILL = { minWidth: 104 };
