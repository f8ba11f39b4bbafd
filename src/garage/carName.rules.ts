import type { Raw } from "@/lib/read";

/** Year, make and model, as far as they are known. */
export const carName = ({ year, make, model }: Raw, nameless = "") =>
  [year, make, model].filter(Boolean).join(" ") || nameless;
