import { busy } from "./busy";
import { everyday } from "./everyday";
import { quiet } from "./quiet";
import { steps } from "./steps";

/** The worlds to start from, by name. */
export const scenarios = { everyday, quiet, busy, steps };
export type Scenario = keyof typeof scenarios;
