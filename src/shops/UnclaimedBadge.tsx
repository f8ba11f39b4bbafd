import { Badge } from "@/ui/kit/Badge";
import { C } from "@/ui/theme";

export const UnclaimedBadge = () => <Badge label="Unclaimed" bg={C.amberDim} fg={C.amber} />;
