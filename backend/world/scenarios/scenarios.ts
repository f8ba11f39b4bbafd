import { busy } from "./busy";
import { everyday } from "./everyday";
import { quiet } from "./quiet";
import { steps } from "./steps";

/** Worlds to begin with, by name. */
export const scenarios = { everyday, quiet, busy, steps };
export type Scenario = keyof typeof scenarios;
