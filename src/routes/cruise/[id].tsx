import { besidePages } from "@/shell/links/besidePages";
import { NotBuiltYet } from "@/shell/NotBuiltYet";

export default besidePages("cruise", NotBuiltYet);
