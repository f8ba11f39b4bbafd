import { createContext, use } from "react";

export const BottomSpaceContext = createContext(0);

/** How much of the bottom of the surrounding `Page` is covered by the system's bar or the tab bar; 0 above a footer. */
export const useBottomSpace = () => use(BottomSpaceContext);
