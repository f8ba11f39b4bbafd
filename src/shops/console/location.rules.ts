import { numeric, type Raw, record, text, trimmed } from "@/lib/read";
import type { MeetPlaceMatch } from "@/ui/places/meetPlaces.rules";
import { countryNameOf, countryOfRegion, regionNameOf, resolvePlace } from "@/ui/places/regions.rules";

export type BoothLocationForm = {
  address: string;
  city: string;
  province: string;
  country: string;
  coordinates: { lat: number; lng: number } | null;
  noFixedAddress: boolean;
};

/** A shop without a fixed address is stored at 0, 0, which counts as having no pin. */
function pinOf(value: unknown) {
  const lat = numeric(record(value).lat);
  const lng = numeric(record(value).lng);
  if (lat === null || lng === null || (lat === 0 && lng === 0)) return null;
  return Math.abs(lat) <= 90 && Math.abs(lng) <= 180 ? { lat, lng } : null;
}

const placeOf = ({ province, country }: BoothLocationForm) => resolvePlace({ region: province, country });

export function boothLocationForm(stored: unknown): BoothLocationForm {
  const { address, city, province, country, coordinates, noFixedAddress } = record(stored);
  return {
    address: text(address),
    city: text(city),
    province: regionNameOf(province),
    country: countryNameOf(country) || trimmed(country) || countryOfRegion(province),
    coordinates: pinOf(coordinates),
    noFixedAddress: noFixedAddress === true,
  };
}

export function boothLocationFromPick(form: BoothLocationForm, pick: Partial<MeetPlaceMatch>): BoothLocationForm {
  const { country, region } = resolvePlace({
    pickedCountry: pick.country,
    region: pick.state || form.province,
    country: form.country,
  });
  return {
    ...form,
    address: pick.address || form.address,
    city: pick.city || form.city,
    province: region || form.province,
    country: country || form.country,
    coordinates: pinOf(pick) ?? form.coordinates,
  };
}

export const boothLocationWithCountry = (form: BoothLocationForm, country: string): BoothLocationForm => ({
  ...form,
  country,
  province: countryOfRegion(form.province) === country ? form.province : "",
});

export function boothLocationError(form: BoothLocationForm) {
  if (form.city.trim()) return placeOf(form).country ? null : "Which country is your shop in?";
  return form.noFixedAddress
    ? "Add the city you work out of — customers find mobile shops by city."
    : "Add the city your shop is in.";
}

/** Keeps stored fields that the form doesn't know. */
export function boothLocationPayload(stored: unknown, form: BoothLocationForm): Raw {
  const { country, region } = placeOf(form);
  const coordinates = form.noFixedAddress ? { lat: 0, lng: 0 } : form.coordinates;
  return {
    ...record(stored),
    address: form.noFixedAddress ? "" : form.address.trim(),
    city: form.city.trim(),
    province: region,
    country,
    noFixedAddress: form.noFixedAddress,
    ...(coordinates && { coordinates }),
  };
}
