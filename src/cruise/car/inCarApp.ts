import { holdCarLocation, releaseCarLocation } from "@/platform/carLocationHold";
import type { CarButton, CarDisplay, CarList, CarMapTemplate } from "@/platform/carTemplates";
import { bindCarScreen, endCarGuidance } from "./bridge";
import { CarMap } from "./CarMap";
import type { CarMode } from "./car.rules";
import { carError, carLog } from "./diagnostics";
import { bindTemplate, stopCarNavigation } from "./driver";
import { emptySection, meetsAndPlacesList, routesList, spotsList, warmCache } from "./lists";
import { onCarMode, resetCarState, setCarColorScheme, setCarConnected } from "./state";

let map: { template: CarMapTemplate; stopFollowingMode: () => void } | null = null;

const backToMap = () => void map?.template.popTo().catch(() => {});

function mapButtonsFor(display: CarDisplay, mode: CarMode): CarButton[] {
  const opens = (glyph: string, build: (onPicked: () => void) => Promise<CarList>) => ({
    glyph,
    onPress: () =>
      void build(backToMap)
        .then(display.pushList)
        .catch((error) => carError("pushList", error)),
  });
  return mode === "guiding"
    ? [{ glyph: "stop", onPress: endCarGuidance }, opens("map", routesList)]
    : [opens("map", routesList), opens("people", meetsAndPlacesList), opens("camera", spotsList)];
}

function ensureMap(display: CarDisplay) {
  if (map) return map.template;
  const template = display.createMap({
    component: CarMap,
    buttons: mapButtonsFor(display, "free"),
    onStopNavigation: endCarGuidance,
    onAppearance(colorScheme) {
      carLog("appearance changed", { colorScheme });
      setCarColorScheme(colorScheme);
    },
  });
  bindTemplate(template);
  const stopFollowingMode = onCarMode((mode) => void template.setButtons(mapButtonsFor(display, mode)).catch(() => {}));
  map = { template, stopFollowingMode };
  return template;
}

export async function onConnect(display: CarDisplay) {
  bindCarScreen({ showMap: backToMap });
  setCarConnected(true);
  const held = holdCarLocation();
  carLog("location hold", { held });
  try {
    await ensureMap(display).setAsRoot();
    void warmCache(true);
  } catch (error) {
    carError("setRootTemplate", error);
    const sections = [emptySection("Could not start", "Map unavailable", "Check your phone and reconnect.")];
    await display.setRootList({ title: "Zentrova", sections });
  }
}

export function onDisconnect() {
  setCarConnected(false);
  releaseCarLocation();
  stopCarNavigation();
  bindTemplate(null);
  map?.stopFollowingMode();
  map = null;
  resetCarState();
}
