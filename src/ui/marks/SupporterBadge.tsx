import { asImage } from "../kit/asImage";
import { Icon } from "../kit/Icon";
import { LightView } from "../kit/LightView";
import { C } from "../theme";

export function SupporterBadge({ cohort = "founding", size = 15 }: { cohort?: string; size?: number }) {
  return (
    <LightView {...asImage(cohort === "founding" ? "Founding supporter" : "Supporter")}>
      <Icon name="hand-heart" size={size + 2} color={C.orange} />
    </LightView>
  );
}
