import { requireOptionalNativeModule } from "expo";

// An update over the air can reach a build that lacks a native module, and importing its library then throws.

function hasModule(name: string) {
  try {
    return !!requireOptionalNativeModule(name);
  } catch {
    return false;
  }
}

/** Check it before loading `platform/audio`. */
export const hasAudio = () => hasModule("ExpoAudio");

/** Check it before loading `platform/codeScanner`. */
export const hasCamera = () => hasModule("ExpoCamera");

export const hasFileSharing = () => hasModule("ExpoSharing");
