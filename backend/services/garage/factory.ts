import { Hono } from "hono";
import { number, text } from "@/lib/read";
import { fold } from "@/lib/text";
import { readJson, refuse } from "../../answers";
import { modelIdOf } from "../../world/garage/catalog";
import { factoryRowsOf } from "../../world/garage/factoryFigures";

const SOURCE = { title: "Zentrova demo catalog", url: "https://zentrova.example/cars" };

/** The lowest ZV index of each class, highest class first. */
const CLASSES = [
  [800, "Hyper"],
  [650, "Super"],
  [500, "Performance"],
  [350, "Sport"],
  [0, "Street"],
] as const;

/** The trim's own row, else the model year's default. */
function resolve(modelSlug: string, year: number, trim: string) {
  const rows = factoryRowsOf(modelSlug).filter(({ from, to }) => from <= year && year <= to);
  const row = rows.find((one) => fold(one.trim) === fold(trim)) ?? rows.find((one) => one.trim === "any");
  return { row, trims: rows.map((one) => one.trim) };
}

type Model = { make: string; model: string; year: number; trim?: string };

/** Undefined when neither the owner nor the catalog knows the car's power. */
export function zvIndexOf({ make, model, year, trim = "" }: Model, horsepower = 0, modCount = 0) {
  const power = Math.max(0, horsepower) || resolve(modelIdOf(make, model), year, trim).row?.figures.horsepower;
  if (!power) return undefined;
  const zvi = Math.min(999, Math.round(30 * Math.sqrt(power) + 4 * Math.min(modCount, 15)));
  const classLabel = CLASSES.find(([least]) => zvi >= least)?.[1] ?? "Street";
  return { zvi, classId: fold(classLabel), classLabel, race: false };
}

/** The part of the car-takes service that knows factory figures and works out the ZV index. */
export const factory = new Hono()
  .get("/cars/:slug/specs", (c) => {
    const modelSlug = c.req.param("slug");
    const year = Number(c.req.query("year"));
    if (!Number.isInteger(year)) return refuse(c, 400, "BAD_REQUEST", "Name a model year.");
    const { row, trims } = resolve(modelSlug, year, c.req.query("trim") ?? "");
    const isBase = row?.trim === "any";
    const spec = row ? { ...row.figures, trim: isBase ? null : row.trim, confidence: "medium", source: SOURCE } : null;
    const coverage = trims.length ? [{ year, trims }] : [];
    return c.json({
      success: true,
      data: { modelSlug, year, spec, resolvedBy: row && (isBase ? "base" : "trim"), coverage },
    });
  })
  .post("/zvi", async (c) => {
    const { make, model, year, trim, horsepower, modifications } = await readJson(c);
    const modCount = Array.isArray(modifications) ? modifications.length : 0;
    const car = { make: text(make), model: text(model), year: number(year), trim: text(trim) };
    const index = zvIndexOf(car, number(horsepower), modCount);
    return index
      ? c.json({ success: true, data: index })
      : refuse(c, 404, "NO_INDEX", "Too little is known of this car.");
  });
