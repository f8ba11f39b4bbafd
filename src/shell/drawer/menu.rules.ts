import { hasAdminAccess, hasConstructionAccess } from "@/identity/staff.rules";
import { marketplaceAllowed } from "@/market/access.rules";

type MenuItem = {
  label: string;
  route: string;
  /** Also shown while the list is collapsed. */
  primary?: boolean;
  /** The path prefixes that belong to the item. */
  paths: string[];
  allowed?: (groups: string[]) => boolean;
};

const ITEMS: MenuItem[] = [
  { label: "Home", route: "/(tabs)", primary: true, paths: [] },
  { label: "Find A Shop", route: "/service-board", primary: true, paths: ["/service-board"] },
  { label: "Shop Rep", route: "/shops", paths: ["/shop"] },
  { label: "Car Takes", route: "/cars", paths: ["/cars", "/car/", "/car-take"] },
  { label: "Forums", route: "/forums", paths: ["/forums", "/forum/"] },
  { label: "ZV Clubs", route: "/clubs", primary: true, paths: ["/clubs", "/club/"] },
  { label: "Meets & Events", route: "/(tabs)/meets", primary: true, paths: ["/meets"] },
  { label: "Cruise", route: "/cruise", primary: true, paths: ["/cruise"] },
  { label: "Photo Spots", route: "/spots", primary: true, paths: ["/spots", "/spot/", "/spot-new"] },
  { label: "Car Spotting", route: "/spotting", primary: true, paths: ["/spotting", "/claim/"] },
  { label: "Marketplace", route: "/(tabs)/market", primary: true, paths: ["/market"] },
  { label: "Cart", route: "/cart", paths: ["/cart"], allowed: marketplaceAllowed },
  { label: "Feelers", route: "/feelers", paths: ["/feelers"] },
  { label: "Builds", route: "/(tabs)/builds", primary: true, paths: ["/builds", "/build/"] },
  { label: "My Garage", route: "/garage", primary: true, paths: ["/garage"] },
  { label: "My Orders", route: "/orders", paths: ["/orders", "/escrow"] },
  { label: "My Bookings", route: "/bookings", paths: ["/bookings"] },
  { label: "My Jobs", route: "/my-jobs", paths: ["/my-jobs", "/post-job"] },
  { label: "Car Buying Help", route: "/navigators", paths: ["/navigator"], allowed: hasConstructionAccess },
  {
    label: "My Car Requests",
    route: "/my-requests",
    paths: ["/my-requests", "/nav-request"],
    allowed: hasConstructionAccess,
  },
  { label: "Saved", route: "/saved", paths: ["/saved"] },
  { label: "My Tickets", route: "/tickets", paths: ["/tickets"] },
  { label: "My Calendar", route: "/calendar", paths: ["/calendar"] },
  { label: "Invite & Earn", route: "/referrals", paths: ["/referrals"] },
  { label: "Messages", route: "/messages", paths: ["/messages"] },
  { label: "Notifications", route: "/notifs", paths: ["/notifs"] },
  { label: "Moderation", route: "/admin", paths: ["/admin"], allowed: hasAdminAccess },
];

/** The menu's items for a member of these groups, and whether there are more. */
export function menuFor(groups: string[], expanded: boolean) {
  const visible = ITEMS.filter(({ allowed }) => !allowed || allowed(groups));
  return {
    items: expanded ? visible : visible.filter(({ primary }) => primary),
    more: visible.some(({ primary }) => !primary),
  };
}

export const menuMatches = ({ route, paths }: Pick<MenuItem, "route" | "paths">, path: string) =>
  route === "/(tabs)" ? path === "/" : paths.some((start) => path.startsWith(start));
