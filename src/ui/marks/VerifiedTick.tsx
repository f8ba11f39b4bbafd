import { Icon } from "../kit/Icon";
import { C } from "../theme";

export function VerifiedTick({ size = 14 }: { size?: number }) {
  return <Icon name="verified" size={size + 2} color={C.orange} />;
}
