import { useActingIdentity } from "@/services/actingAs";
import { actingBoothOf } from "@/shops/acting.rules";
import { MemberComposer } from "./MemberComposer";
import { ShopPostComposer } from "./ShopPostComposer";

export function ComposerScreen() {
  const booth = actingBoothOf(useActingIdentity());
  return booth ? <ShopPostComposer key={booth.boothId} booth={booth} /> : <MemberComposer />;
}
