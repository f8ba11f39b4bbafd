/** A phone's window does this by itself. */
export { Fragment as OwnLists } from "react";
