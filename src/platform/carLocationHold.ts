import { requireOptionalNativeModule } from "expo";

// Keeps positions coming while only the car's display is in use. It needs a native keep-alive, which no build has so
// far and Android can't have: without one, nothing is held.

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
