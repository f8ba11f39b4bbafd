import { requireOptionalNativeModule } from "expo";

// An over-the-air update can reach an older build without a native module. Importing its library then throws.

function hasModule(name: string) {
  try {
    return !!requireOptionalNativeModule(name);
  } catch {
    return false;
  }
}

/** Check this before importing `platform/audio`. */
export const hasAudio = () => hasModule("ExpoAudio");

/** Check this before importing `platform/codeScanner`. */
export const hasCamera = () => hasModule("ExpoCamera");

export const hasFileSharing = () => hasModule("ExpoSharing");
