// The order matters: a process that the system starts for the background task runs these lines and draws nothing.
import "expo-router/entry";
import { registerAutoPlay } from "@/cruise/car/register";
import { trackAppLaunch } from "@/cruise/presence";
import { installGlobalErrorHandlers } from "@/services/crash/crashReports";
import { initSession } from "@/shell/session";

trackAppLaunch();
installGlobalErrorHandlers();
registerAutoPlay(() => initSession()); // loads it only for a car
