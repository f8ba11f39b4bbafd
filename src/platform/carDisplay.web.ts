import type { CarDisplay } from "./carTemplates";

export const carDisplay = (): CarDisplay | null => null;
