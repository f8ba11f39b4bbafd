import type { Raw } from "@/lib/read";

/** The functions needed from an outside service's client library. */
export type ProductClient = {
  ready(): Promise<unknown>;
  /** Sets properties for all later events. */
  register(props: Raw): unknown;
  capture(name: string, props: Raw, at: Date): unknown;
  screen(name: string, props: Raw, at: Date): unknown;
  identify(id: string, person: Raw): unknown;
  reset(): unknown;
  optIn(): unknown;
  optOut(): unknown;
  flush(): unknown;
  distinctId(): unknown;
  anonymousId(): unknown;
};

export type ClientSettings = {
  token: string;
  host: string;
  personProfiles: "identified_only";
  captureAppLifecycle: boolean;
  recordScreens: boolean;
  captureErrors: { uncaught: boolean; rejections: boolean; console: boolean };
  preloadFeatureFlags: boolean;
  surveys: boolean;
  remoteConfig: boolean;
  locateByIp: boolean;
  persistence: "file";
  appProperties: (defaults: Raw) => Raw;
  beforeSend: <Event>(event: Event) => Event;
};

/** No outside service has been chosen, so the app contains no client library: setting a token isn't enough. */
export function makeProductClient(_settings: ClientSettings): ProductClient {
  throw new Error("There is no client for a product-analytics service");
}
