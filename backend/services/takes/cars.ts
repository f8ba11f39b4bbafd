import { Hono } from "hono";
import { fold } from "@/lib/text";
import { limitOf, pageOf, refuse } from "../../answers";
import { maybeMember } from "../../tokens";
import type { Take, World } from "../../world/world";
import { divergentYears, groupBy, issueClusters, scoreOf, slugOf, weightOf, yearGroups, yearScores } from "./scores";
import { openTakes, showCar, showTake } from "./show";

const standing = (take: Take) => (take.ownership === "owner" ? weightOf(take) : 0);

/** The car models that have takes, as a list and as pages. */
export function cars(world: World) {
  const newestFirst = (viewerId?: string) => openTakes(world, viewerId).sort((a, b) => b.createdAt - a.createdAt);
  const takesOn = (slug: string, viewerId?: string) => newestFirst(viewerId).filter((take) => slugOf(take) === slug);

  return new Hono()
    .get("/cars", maybeMember(world), (c) => {
      const { q, sort } = c.req.query();
      const words = fold(q).split("-");
      const models = [...groupBy(newestFirst(c.var.memberId), slugOf)].filter(([slug]) =>
        words.every((word) => slug.replaceAll("-", "").includes(word)),
      );
      if (sort === "score") models.sort(([, a], [, b]) => (scoreOf(b).value ?? 0) - (scoreOf(a).value ?? 0));
      if (sort === "takes") models.sort(([, a], [, b]) => b.length - a.length);
      const { page, next } = pageOf(c, models);
      const shown = page.map(([slug, takes]) => showCar(world, slug, takes, c.req.url));
      return c.json({ success: true, data: { cars: shown, nextToken: next, truncated: false } });
    })
    .get("/cars/:slug", maybeMember(world), (c) => {
      const slug = c.req.param("slug");
      const takes = takesOn(slug, c.var.memberId);
      if (!takes.length) return refuse(c, 404, "NOT_FOUND", "This car has no takes yet.");
      const year = Number(c.req.query("year")) || null;
      const data = {
        car: showCar(world, slug, takes, c.req.url),
        filter: { year },
        score: {
          ...scoreOf(takes.filter((take) => !year || take.year === year)),
          scopeLabel: `${year ?? "All years"}`,
        },
        groups: yearGroups(slug, takes),
        divergentYears: divergentYears(takes),
        years: yearScores(takes),
        discussionSlugs: [slug],
      };
      return c.json({ success: true, data });
    })
    .get("/cars/:slug/takes", maybeMember(world), (c) => {
      const { year, topic, ownership, sort } = c.req.query();
      const all = takesOn(c.req.param("slug"), c.var.memberId);
      const found = all.filter(
        (take) =>
          (!year || take.year === Number(year)) &&
          (!topic || take.topics.includes(topic)) &&
          (!ownership || take.ownership === ownership),
      );
      if (sort === "helpful") found.sort((a, b) => b.helpfulTo.length - a.helpfulTo.length);
      if (sort === "owners") found.sort((a, b) => standing(b) - standing(a));
      const takes = found.slice(0, limitOf(c, 20)).map((take) => showTake(world, take, c.req.url, c.var.memberId));
      return c.json({ success: true, data: { takes, total: found.length, issues: issueClusters(all) } });
    });
}
