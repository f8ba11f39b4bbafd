import { paletteOf } from "../theme";
import { cardColoursOf } from "./cardColours";

test.each([
  ["dark", "#5a5b5e", "#363639"],
  ["light", "#b2b5bb", "#d9dadd"],
  ["legacy", "#64748b", "#334155"],
])("the card field of the %s theme has opaque hex colours, as they look over a card", (name, placeholder, border) => {
  const palette = paletteOf(name);
  if (!palette) throw new Error(name);
  expect(cardColoursOf(palette)).toEqual({ background: palette.card, text: palette.fg, placeholder, border });
});
