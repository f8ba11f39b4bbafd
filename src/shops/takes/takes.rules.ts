import type { ReportTarget } from "@/feed/feed.rules";
import { counted, cutText, dotted } from "@/lib/text";
import type { ShopRep, ShopTake } from "./records.rules";
import { signed } from "./stance.rules";

/** "5 recommend · 1 avoid · 8 takes · 3 answered by the shop" */
export const repCounts = ({ up, down, takeCount, responses }: ShopRep) =>
  `${up} recommend · ${down} avoid · ${counted(takeCount, "take")}${responses ? ` · ${responses} answered by the shop` : ""}`;

/**
 * Leaves out the owner's id, so that the report sheet doesn't offer to block: that would reveal an anonymous author.
 */
export const takeReportTarget = (take: ShopTake, shopId: string, shopName: string): ReportTarget => ({
  contentType: "take",
  contentId: take.id,
  contentOwnerName: take.author.named ? take.author.name : null,
  snippet: dotted(shopName, signed(take.stance), cutText(take.text, 140)),
  contextUrl: `/services/${shopId}?take=${take.id}`,
  snapshot: { id: take.id, kind: "shop", shopId: take.shopId || shopId },
});
