const RIGHT_TO_LEFT = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufeff]/;

/** The first letter decides in which direction a text runs. */
export function startsRightToLeft(text: string) {
  const [letter] = text.match(/\p{L}/u) ?? [];
  return !!letter && RIGHT_TO_LEFT.test(letter);
}
