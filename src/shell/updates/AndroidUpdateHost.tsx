import { useUpdatePhase } from "@/services/updates/androidUpdate";
import { laterScreen } from "../laterScreen";

const AndroidUpdateSheet = laterScreen("AndroidUpdateSheet");

export const AndroidUpdateHost = () => (useUpdatePhase().kind === "idle" ? null : <AndroidUpdateSheet />);
