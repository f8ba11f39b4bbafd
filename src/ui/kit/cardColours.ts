import { solidColor } from "../mixColor.rules";
import { C, type Palette } from "../theme";

/** The payment library reads hex only: at any other colour the app crashes on Android, and iOS takes black. */
export const cardColoursOf = ({ card, fg, fgFaint, border }: Palette) => ({
  background: card,
  text: fg,
  placeholder: solidColor(fgFaint, card),
  border: solidColor(border, card),
});

/** For the payment card field, which draws itself. */
export const CARD_COLOURS = cardColoursOf(C);
