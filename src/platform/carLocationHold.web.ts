// A browser has no car display.

export const carLocationKeepaliveAvailable: boolean = false;
export const carLocationHeld = () => false;
export const holdCarLocation = async () => false;
export async function releaseCarLocation() {}
export { watchPosition as watchCarPosition } from "./positionWatch";
