import { type CruiseRoute, fmtDistance } from "@/cruise/routes/routes.rules";
import { type LatLng, radians } from "@/lib/distance";
import { counted, dotted } from "@/lib/text";

const KM_PER_DEGREE = 111.32;

type RouteFigures = Pick<CruiseRoute, "distance" | "duration" | "difficulty" | "rating">;

export const routeDetail = ({ distance, duration, difficulty, rating }: RouteFigures) =>
  dotted(
    fmtDistance({ distance }) ?? "Cruise route",
    duration && `${Math.round(duration)} min`,
    difficulty,
    rating > 0 && `★ ${rating.toFixed(1)}`,
  );

export const spotDetail = (spot: { distanceKm: number; city: string | null; photoCount: number }) =>
  dotted(
    spot.distanceKm < 1 ? "under 1 km" : `${Math.round(spot.distanceKm)} km`,
    spot.city,
    spot.photoCount > 0 ? counted(spot.photoCount, "photo") : "no photos yet",
  );

export const nearestFirst = <Place extends LatLng>(places: Place[], here: LatLng) =>
  places
    .map((place) => ({
      ...place,
      distanceKm:
        KM_PER_DEGREE * Math.hypot(place.lat - here.lat, (place.lng - here.lng) * Math.cos(radians(here.lat))),
    }))
    .sort((a, b) => a.distanceKm - b.distanceKm);
