/** The router's own answer for a colour that it can't compute with. We give it every colour ourselves. */
export const Color = () => undefined;
