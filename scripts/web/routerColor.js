/** What the router's own function returns for a colour that it can't convert. The app sets every colour itself. */
export const Color = () => undefined;
