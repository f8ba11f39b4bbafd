import { CruiseDetail } from "@/cruise/routes/page/CruiseDetail";
import { besidePages } from "@/shell/links/besidePages";

export default besidePages("cruise", CruiseDetail);
