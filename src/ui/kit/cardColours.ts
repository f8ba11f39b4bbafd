import { solidColor } from "../mixColor.rules";
import { C, type Palette } from "../theme";

/** The payment library accepts only hex colours: any other form crashes the app on Android, and turns black on iOS. */
export const cardColoursOf = ({ card, fg, fgFaint, border }: Palette) => ({
  background: card,
  text: fg,
  placeholder: solidColor(fgFaint, card),
  border: solidColor(border, card),
});

/** Colours for the payment card field, which is a native view with its own rendering. */
export const CARD_COLOURS = cardColoursOf(C);
