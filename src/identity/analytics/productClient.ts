import type { Raw } from "@/lib/read";

/** What the client library of an outside product-analytics service must do. */
export type ProductClient = {
  ready(): Promise<unknown>;
  /** Properties of every later event. */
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

/** No service is chosen, and the app brings no client library: a token alone starts nothing. */
export function makeProductClient(_settings: ClientSettings): ProductClient {
  throw new Error("There is no client for a product-analytics service");
}
