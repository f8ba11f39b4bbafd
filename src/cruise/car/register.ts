import { carDisplay } from "@/platform/carDisplay";
import "@/platform/carLocationHold"; // defines its background task
import { carError } from "./diagnostics";

/**
 * Runs at every start of the app, so the in-car app itself is loaded only when a car connects. `prepare` runs before
 * it: a car can start the app without its screens, and with them what they would start.
 */
export function registerAutoPlay(prepare = () => {}) {
  const display = carDisplay();
  if (!display) return;
  let app: Promise<typeof import("./inCarApp")> | undefined;
  // Both events use the same promise, so that they are handled in order.
  const forward = (event: "onConnect" | "onDisconnect") => () => {
    prepare();
    app ??= import("./inCarApp");
    app.then((loaded) => loaded[event](display)).catch((error) => carError(event, error));
  };
  display.registerIconFont();
  display.on("didConnect", forward("onConnect"));
  display.on("didDisconnect", forward("onDisconnect"));
}
