// Stand-in: no car is connected until the in-car app exists.

export const useCarConnected = () => false;

/** Makes a place the destination on the car's display. False when no car is connected. */
export const startPlaceOnCar = (_label: string, _lat: number, _lng: number) => false;
