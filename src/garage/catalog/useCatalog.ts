import { fetchMakes, fetchModels } from "@/services/garage/catalog";
import { useLoad } from "@/ui/load/useLoad";

export const useMakes = (wanted = true) => useLoad(async () => (wanted ? fetchMakes() : []), [wanted]);

export const useModels = (makeId: string) => useLoad(async () => (makeId ? fetchModels(makeId) : []), [makeId]);
