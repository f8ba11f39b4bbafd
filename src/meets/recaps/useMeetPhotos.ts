import { listMeetRecaps } from "@/services/meets/recaps";
import { useLoad } from "@/ui/load/useLoad";
import { useOnReturn } from "@/ui/navigation/useOnReturn";
import { type MeetPhotos, photosByNight } from "./photos.rules";

const NONE: MeetPhotos = { nights: [], recaps: new Map() };

async function loadPhotos(meetId: string): Promise<MeetPhotos> {
  const recaps = await listMeetRecaps(meetId);
  return { nights: photosByNight(recaps), recaps: new Map(recaps.map((recap) => [recap.id, recap])) };
}

/** Reloads the photos on every return to the page. A failed load keeps the last ones. */
export function useMeetPhotos(meetId: string) {
  const load = useLoad(async () => (meetId ? loadPhotos(meetId) : NONE), [meetId]);
  useOnReturn(load.refresh);
  return load.data ?? NONE;
}
