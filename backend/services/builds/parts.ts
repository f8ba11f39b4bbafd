import { randomBytes, randomUUID } from "node:crypto";
import { type Context, Hono } from "hono";
import { carName } from "@/garage/carName.rules";
import { trimmed } from "@/lib/read";
import { fold } from "@/lib/text";
import { limitOf, readJson, refuse } from "../../answers";
import { pictureUrl } from "../../pictures";
import { membersOnly } from "../../tokens";
import { type CatalogEntry, CLAIMED_BRANDS, PARTS } from "../../world/builds/catalog";
import type { World } from "../../world/world";
import { canSeeCar, findBuiltCar } from "../rights";
import { personOf } from "../users/people";
import { sheetOf } from "./show";

const MOST_SHOWN = 24;
const INSTRUCTIONS =
  "Put this code on your company's website, or send it to us from a company address. We'll be in touch once we have checked it.";

const wordsOf = (words: string) => fold(words).split("-").filter(Boolean);
const find = (key: string) => PARTS.find(({ partId, slug }) => key === partId || key === slug);
const missing = (c: Context) => refuse(c, 404, "NOT_FOUND", "The catalog has no such part.");

/** How well a part fits the query: the share of typed words that begin one of its words, and a grade for that share. */
function matchOf(part: CatalogEntry, query: string) {
  const typed = wordsOf(query);
  const known = wordsOf(`${part.brand} ${part.name} ${part.partNumber ?? ""}`);
  const score = typed.filter((word) => known.some((own) => own.startsWith(word))).length / typed.length;
  if ([part.slug, fold(part.name), fold(part.partNumber)].includes(fold(query))) return { score: 2, match: "exact" };
  return { score, match: score === 1 ? "strong" : "weak" };
}

/** The parts catalog. Its reads carry no token, so they show only what a guest may see. */
export function parts(world: World) {
  const buildsWith = ({ partId }: CatalogEntry) =>
    world.builds.flatMap((build) => {
      if (!build.sheet?.modifications?.some(({ catalogPartId }) => catalogPartId === partId)) return [];
      const car = findBuiltCar(world, build.carId);
      return canSeeCar(car) ? [{ build, car }] : [];
    });

  const show = (part: CatalogEntry) => ({
    ...part,
    brandName: part.brand,
    claimStatus: CLAIMED_BRANDS.includes(part.brand) ? "claimed" : "unclaimed",
    useCount: buildsWith(part).length,
  });

  function showPage(part: CatalogEntry, url: string) {
    const running = buildsWith(part);
    const models = new Map<string, { make: string; model: string; years: number[]; builds: number }>();
    for (const { make, model, year } of running.map(({ car }) => car)) {
      const { years = [], builds = 0 } = models.get(`${make}|${model}`) ?? {};
      models.set(`${make}|${model}`, { make, model, years: [...new Set([...years, year])], builds: builds + 1 });
    }
    const pictures = world.entries
      .filter(({ fitted }) => fitted?.items?.some(({ catalogPartId }) => catalogPartId === part.partId))
      .filter(({ visibility, buildId }) => visibility === "PUBLIC" && running.some(({ build }) => build.id === buildId))
      .flatMap((entry) => entry.pictures.map(({ picture }) => picture));
    return {
      part: show(part),
      stats: { builds: running.length, cars: models.size },
      fitment: [...models.values()],
      photos: [...new Set(pictures)].slice(0, MOST_SHOWN).map((picture) => ({ url: pictureUrl(picture, url) })),
      runsOn: running.slice(0, MOST_SHOWN).map(({ build, car }) => ({
        buildId: build.id,
        title: build.title,
        photo: pictureUrl(sheetOf(build, car).pictures[0], url) ?? "",
        car: { label: carName(car) },
        owner: { username: personOf(world, build.ownerId, url).username },
      })),
    };
  }

  const claimOf = (memberId: string, { brand }: CatalogEntry) =>
    world.partClaims.find((claim) => claim.memberId === memberId && claim.brand === brand);

  function claimState(c: Context, part: CatalogEntry) {
    const claim = claimOf(c.get("memberId"), part);
    const data = claim ? { claim: { code: claim.code }, instructions: INSTRUCTIONS } : { claim: null };
    return c.json({ success: true, data });
  }

  return new Hono()
    .get("/", (c) => {
      const { q = "", brand } = c.req.query();
      const results = PARTS.filter((part) => !brand || fold(part.brand).startsWith(fold(brand)))
        .map((part) => ({ part, ...matchOf(part, q) }))
        .filter(({ score }) => fold(q) && score >= 0.5)
        .sort((one, other) => other.score - one.score)
        .slice(0, limitOf(c, 4, 20))
        .map(({ part, match }) => ({ ...show(part), match }));
      return c.json({ success: true, results });
    })
    .get("/:key", (c) => {
      const part = find(c.req.param("key"));
      return part ? c.json({ success: true, part: show(part) }) : missing(c);
    })
    .get("/:key/page", (c) => {
      const part = find(c.req.param("key"));
      return part ? c.json({ success: true, data: showPage(part, c.req.url) }) : missing(c);
    })
    .get("/:key/my-claim", membersOnly(world), (c) => {
      const part = find(c.req.param("key"));
      return part ? claimState(c, part) : missing(c);
    })
    .post("/:key/claim", membersOnly(world), async (c) => {
      const { memberId } = c.var;
      const body = await readJson(c);
      const part = find(c.req.param("key"));
      if (!part) return missing(c);
      if (CLAIMED_BRANDS.includes(part.brand))
        return refuse(c, 409, "ALREADY_CLAIMED", "This brand is claimed already.");
      const contact = trimmed(body.contact).slice(0, 200);
      const message = trimmed(body.message).slice(0, 1000);
      if (!contact) return refuse(c, 400, "BAD_REQUEST", "Tell us how to reach you.");
      if (!claimOf(memberId, part)) {
        const code = `ZV-${randomBytes(3).toString("hex").toUpperCase()}`;
        world.partClaims.push({
          id: randomUUID(),
          memberId,
          brand: part.brand,
          code,
          contact,
          message,
          createdAt: Date.now(),
        });
      }
      return claimState(c, part);
    });
}
