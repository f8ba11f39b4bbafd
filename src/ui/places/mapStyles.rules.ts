export const STYLE_DARK = "mapbox://styles/mapbox/dark-v11";
export const STYLE_STREETS = "mapbox://styles/mapbox/streets-v12";
/** The style's light can follow the time of day: see PlaceMapLight. */
export const STYLE_STANDARD = "mapbox://styles/mapbox/standard";
/** @public */
export const STYLE_NAV_NIGHT = "mapbox://styles/mapbox/navigation-night-v1";
/** @public */
export const STYLE_NAV_DAY = "mapbox://styles/mapbox/navigation-day-v1";
