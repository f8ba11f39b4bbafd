import { asImage } from "../kit/asImage";
import { Box } from "../kit/Box";
import { Icon } from "../kit/Icon";
import { C } from "../theme";

export function SupporterBadge({ cohort = "founding", size = 15 }: { cohort?: string; size?: number }) {
  return (
    <Box {...asImage(cohort === "founding" ? "Founding supporter" : "Supporter")}>
      <Icon name="hand-heart" size={size + 2} color={C.orange} />
    </Box>
  );
}
