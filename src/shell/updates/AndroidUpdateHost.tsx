export { initAndroidUpdateCheck } from "@/services/updates/androidUpdate";

export function AndroidUpdateHost() {
  return null;
}
