/** Needed only in browsers: see `OwnLists.web`. */
export { Fragment as OwnLists } from "react";
