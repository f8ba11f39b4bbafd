import { requireOptionalNativeModule } from "expo";

// Keeps position updates running while only the car's display is in use. This needs a native module that no build
// includes yet, and that isn't possible on Android: without it, these functions do nothing.

type Keepalive = { hold: () => void; release: () => void; isHeld: () => boolean };

function quietly<T>(call: () => T) {
  try {
    return call();
  } catch {
    return undefined;
  }
}

const keepalive = quietly(() => requireOptionalNativeModule<Keepalive>("CarLocationKeepalive"));

/** @public */
export const carLocationKeepaliveAvailable = !!keepalive;

export const carLocationHeld = () => quietly(() => keepalive?.isHeld()) === true;

export function holdCarLocation() {
  quietly(() => keepalive?.hold());
  return carLocationHeld();
}

export const releaseCarLocation = () => void quietly(() => keepalive?.release());
