import { besidePages } from "@/shell/links/besidePages";
import { SpottingScreen } from "@/spots/spotting/SpottingScreen";

export default besidePages("spotting", SpottingScreen);
