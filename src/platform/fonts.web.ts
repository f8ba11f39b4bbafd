import { useLayoutEffect } from "react";

/** In a browser, a bundled font file is its URL. */
export const addFont = (family: string, file: number) =>
  void document.fonts.add(new FontFace(family, `url("${file}")`, { display: "block" }));

/** There is nothing to wait for: the browser hides text until its font is there. */
export function useFont(family: string, file: number) {
  useLayoutEffect(() => addFont(family, file), [family, file]);
  return true;
}
