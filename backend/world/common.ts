/** A file of backend/pictures/, or the address of an upload. `pictureUrl` makes either one loadable. */
export type Picture = string;

export type Place = { city: string; region: string; country: string; lat: number; lng: number; timezone: string };

export type Home = Partial<Omit<Place, "timezone">> & { label: string; precision: string; source?: string };
