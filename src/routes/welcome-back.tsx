import { laterScreen } from "@/shell/laterScreen";

export default laterScreen("WelcomeBackScreen");
