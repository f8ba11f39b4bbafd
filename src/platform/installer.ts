import { startActivityAsync } from "expo-intent-launcher";

const GRANT_READ = 1;

/** Hands a downloaded package to Android's installer. */
export async function installPackage(contentUri: string) {
  await startActivityAsync("android.intent.action.VIEW", {
    data: contentUri,
    type: "application/vnd.android.package-archive",
    flags: GRANT_READ,
  });
}
