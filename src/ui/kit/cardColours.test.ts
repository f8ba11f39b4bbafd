import { paletteOf } from "../theme";
import { cardColoursOf } from "./cardColours";

test.each([
  ["dark", "#5a5b5e", "#363639"],
  ["light", "#b2b5bb", "#d9dadd"],
  ["legacy", "#64748b", "#334155"],
])("the payment field of the %s theme gets opaque hex colours that match a card", (name, placeholder, border) => {
  const palette = paletteOf(name);
  if (!palette) throw new Error(name);
  expect(cardColoursOf(palette)).toEqual({ background: palette.card, text: palette.fg, placeholder, border });
});
