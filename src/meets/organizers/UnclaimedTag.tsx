import { Badge } from "@/ui/kit/Badge";
import { C } from "@/ui/theme";

export const UnclaimedTag = () => (
  <Badge label="UNCLAIMED" bg={C.amberDim} fg={C.amber} style={{ alignSelf: "center" }} />
);
