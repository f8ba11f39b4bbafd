import { lazyInSheet } from "@/ui/sheet/lazyInSheet";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetTitle } from "@/ui/sheet/SheetTitle";
import type { LikersProps } from "./Likers";

const Likers = lazyInSheet(async () => (await import("./Likers")).Likers);

type Props = LikersProps & { open: boolean; onClosed?: () => void };

export const LikersSheet = ({ open, onClosed, ...likers }: Props) => (
  <Sheet open={open} onClose={likers.onClose} onClosed={onClosed}>
    <SheetTitle size={23}>Likes</SheetTitle>
    <Likers {...likers} />
  </Sheet>
);
