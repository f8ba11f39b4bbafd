export { installedBuild, installedBuildNumber, installedVersion } from "@/platform/installed";
