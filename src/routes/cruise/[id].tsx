import { laterScreen } from "@/shell/laterScreen";

export default laterScreen("CruiseRoute");
