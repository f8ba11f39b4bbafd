// The tabs of a shop's page, and the paging of its cars for sale.
import { uniqueBy } from "@/lib/lists";
import type { ShopCarsPage, ShopVehicle } from "./carListings.rules";

export const SHOP_VEHICLES_PAGE = 24;
/** The number of cars shown in a shop's overview. */
export const SHOP_RAIL_MAX = 6;

export const SHOP_TAB_LABEL = {
  overview: "Overview",
  services: "Services",
  "for-sale": "For sale",
  reviews: "Reviews",
  contact: "Contact",
};

export type ShopTab = keyof typeof SHOP_TAB_LABEL;

export type ShopCarsState = {
  phase: "idle" | "loading" | "ready" | "error" | "skipped";
  vehicles: ShopVehicle[];
  total: number;
  hasMore: boolean;
  nextOffset: number;
  /** The loading state of further pages. */
  more: "idle" | "loading" | "error";
};

export const shopTabs = (carsForSale: number): ShopTab[] =>
  carsForSale > 0
    ? ["overview", "services", "for-sale", "reviews", "contact"]
    : ["overview", "services", "reviews", "contact"];

/** The tab that a link asks for; "wait" until the shop's cars have loaded. */
export function landingTab(requested: unknown, cars: ShopCarsState): ShopTab | "wait" | null {
  if (requested === "for-sale" && cars.phase !== "ready") return cars.phase === "skipped" ? null : "wait";
  return shopTabs(cars.total).find((tab) => tab === requested) ?? null;
}

export const shopCars = (phase: ShopCarsState["phase"]): ShopCarsState => ({
  phase,
  vehicles: [],
  total: 0,
  hasMore: false,
  nextOffset: 0,
  more: "idle",
});

export function nextShopCarsPage(state: ShopCarsState, page: ShopCarsPage): ShopCarsState {
  const vehicles = uniqueBy([...state.vehicles, ...page.vehicles], ({ id }) => id);
  return {
    phase: "ready",
    vehicles,
    total: Math.max(page.total, vehicles.length),
    hasMore: page.hasMore,
    nextOffset: page.offset + page.limit,
    more: "idle",
  };
}

export const firstShopCarsPage = (page: ShopCarsPage) => nextShopCarsPage(shopCars("loading"), page);
