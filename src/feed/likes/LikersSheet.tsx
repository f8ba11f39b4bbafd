import { laterInSheet } from "@/ui/sheet/laterInSheet";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetTitle } from "@/ui/sheet/SheetTitle";
import type { LikersProps } from "./Likers";

const Likers = laterInSheet(async () => (await import("./Likers")).Likers);

type Props = LikersProps & { open: boolean; onClosed?: () => void };

export const LikersSheet = ({ open, onClosed, ...likers }: Props) => (
  <Sheet open={open} onClose={likers.onClose} onClosed={onClosed}>
    <SheetTitle size={23}>Likes</SheetTitle>
    <Likers {...likers} />
  </Sheet>
);
