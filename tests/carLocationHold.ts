// Stands in for `platform/carLocationHold`.

export const holdCarLocation = async () => true;
export async function releaseCarLocation() {}
export { watchPosition as watchCarPosition } from "./positionWatch";
