import { C } from "../theme";

/** For the payment card field, which draws itself. */
export const CARD_COLOURS = { background: C.card, text: C.fg, placeholder: C.fgFaint, border: C.border };
