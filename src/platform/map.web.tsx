// The map library breaks the browser's bundle.
export function setMapToken(_token: string) {}
export const BasemapLight = (_props: { light: string }) => null;
