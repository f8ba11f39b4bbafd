const RIGHT_TO_LEFT = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufeff]/;

/** Whether a text runs from right to left, which its first letter decides. */
export function startsRightToLeft(text: string) {
  const [letter] = text.match(/\p{L}/u) ?? [];
  return !!letter && RIGHT_TO_LEFT.test(letter);
}
