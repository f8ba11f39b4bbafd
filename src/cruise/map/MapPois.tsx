import { MapPlaces } from "@/platform/map";

/** Settings for `BasemapLight` that hide the map style's own points of interest, which `MapPois` replaces. */
export const POI_STYLE_CONFIG = {
  showPointOfInterestLabels: false,
  showTransitLabels: false,
  showPlaceLabels: true,
  showRoadLabels: true,
};

const GROUPS = [
  { id: "poi-fuel", kinds: ["fuel", "charging-station"], colour: "#f97316", fromZoom: 11 },
  {
    id: "poi-nature",
    kinds: ["park", "park-alt1", "garden", "natural", "picnic-site", "viewpoint", "mountain", "beach", "campsite"],
    colour: "#16a34a",
    fromZoom: 11.5,
  },
];

/** Places that are useful on a drive: fuel, charging and nature. */
export const MapPois = () => <MapPlaces id="zv-streets" groups={GROUPS} />;
