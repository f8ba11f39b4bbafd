import { record } from "@/lib/read";
import { Badge } from "@/ui/kit/Badge";
import { C } from "@/ui/theme";
import { carClassBadge, isCommuterClass } from "./classMix.rules";

/** The performance class of a car at a meet. */
export function CarClassBadge({ zvIndex }: { zvIndex: unknown }) {
  const label = carClassBadge(zvIndex);
  if (!label) return null;
  return isCommuterClass(record(zvIndex).classId) ? (
    <Badge label={label} />
  ) : (
    <Badge label={label} bg={C.orange} fg={C.onImage} />
  );
}
