// biome-ignore-all assist/source/organizeImports: grouped by who will use them

/*
 * What is built ahead of the screens that will use it (those that say "Not built yet"). Nothing imports this file, so
 * it adds nothing to the app: it tells a reader, and `npx knip`, that these names aren't dead. When a screen takes one
 * up, strike it here. What knip still finds can go.
 */

// Meets
export type { CardMeet } from "@/feed/cards/meets/meetItems.rules";
export { meetOpenSource } from "@/identity/analytics/vocabulary.rules";
export { isGoneName } from "@/identity/standing.rules";
export { xhrPostJson } from "@/lib/xhrUpload";
export { FollowPill } from "@/members/follows/FollowPill";
export { fetchMeets } from "@/services/meets/reads";
export { getMyMeetFilters, saveMyMeetFilters, searchPeople } from "@/services/users/me";
export { meetPlacePayload, pickPlaceMessage } from "@/ui/places/meetPlaces.rules";
export * as placeLines from "@/ui/places/placeLine.rules";
export { coordsIfAllowed } from "@/ui/places/position";
export { meetClock, meetSpan, meetToday } from "@/ui/time/meetTime.rules";

// Clubs
export { OFFICIAL_CLUB_LABEL, OFFICIAL_MEET_LABEL, officialFirst, pinOfficialMeets } from "@/levels/organizers.rules";
export { isFollowing } from "@/services/follows";

export * as messages from "@/services/users/messages";

// Drives, spots and their maps
export { carMuted, currentCarGuidance, currentCarLine } from "@/cruise/car/bridge";
export { carNavigating } from "@/cruise/car/driver";
export { toggleMapLayer } from "@/cruise/layers/layerChoice";
export { meetYouAreAt } from "@/cruise/layers/layers.rules";
export { carLocationKeepaliveAvailable } from "@/platform/carLocationHold";
export { removeVersioned } from "@/identity/secureItems";
export { LevelChip, LevelText } from "@/levels/LevelChip";
export { geocode, routePreviewUrl, searchMeetPlaces, snapToRoads } from "@/ui/places/mapClient";
export * as mapStyles from "@/ui/places/mapStyles.rules";
export * as mapView from "@/ui/places/mapView";
export * as placeCache from "@/ui/places/placeCache";

// The market, shops and search
export { trackOnce } from "@/identity/analytics/analytics";
export {
  commerceKind,
  listingKind,
  priceBand,
  searchSurfaceOfTab,
} from "@/identity/analytics/vocabulary.rules";

// Settings, notifications and the staff's tools
export { KNOWN_NOTIFICATION_TYPES } from "@/notifications/inbox/visuals.rules";
export { staffAlertWebPath, targetWebPath } from "@/notifications/staff/links.rules";
export { openReportCount } from "@/services/reports";

// Devices
export * as audio from "@/platform/audio";
export * as capabilities from "@/platform/capabilities";
export * as codeScanner from "@/platform/codeScanner";
export { pickTextFile } from "@/platform/documents";
export { useKeepAwake } from "@/platform/keepAwake";

// With no screen planned for them yet. The post button that would call `useCompose` is switched off.
export { deleteShopPost } from "@/services/shopPosts";
export { fetchShopRep } from "@/services/shopReputation";
export { PROVINCES, shopWebUrl } from "@/shops/directory.rules";
export { canAddAccount } from "@/identity/auth";
export { getGamification } from "@/services/levels";
export { useCompose } from "@/ui/navigation/composeContext";
