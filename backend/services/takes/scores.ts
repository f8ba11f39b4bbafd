// The scores of a car model, calculated from its takes.
import { scoreLabel } from "@/garage/takes/scores.rules";
import { yearSpan } from "@/garage/takes/takes.rules";
import { fold, slugForCar } from "@/lib/text";
import type { Take } from "../../world/world";

/** A model year is shown separately when it has this many takes and its score differs this much from the model's. */
const DIVERGENT = { takes: 2, gap: 1.5 };
/** Reports of the same problem form one group while their model years are no further apart than this. */
const CLUSTER_GAP_YEARS = 3;

const GENERATIONS: Record<string, [label: string, from: number, to: number][]> = {
  "mazda-mx-5": [
    ["NA", 1990, 1997],
    ["NB", 1999, 2005],
    ["NC", 2006, 2015],
    ["ND", 2016, 2030],
  ],
  "volkswagen-golf": [
    ["Mk4", 1999, 2006],
    ["Mk7", 2015, 2021],
  ],
};

export const slugOf = ({ make, model }: { make?: string; model?: string }) =>
  `${slugForCar(make)}-${slugForCar(model)}`;

export const weightOf = ({ verified }: Take) => (verified ? 2 : 1);

const tenths = (value: number) => Math.round(value * 10) / 10;

export function groupBy<T>(items: T[], keyOf: (item: T) => string) {
  const groups = new Map<string, T[]>();
  for (const item of items) groups.set(keyOf(item), [...(groups.get(keyOf(item)) ?? []), item]);
  return groups;
}

export const yearsOf = (takes: Take[]) => [...new Set(takes.map(({ year }) => year))].sort((a, b) => a - b);

export function scoreOf(takes: Take[]) {
  const weight = takes.reduce((sum, take) => sum + weightOf(take), 0);
  const value = weight ? tenths(takes.reduce((sum, take) => sum + take.score * weightOf(take), 0) / weight) : null;
  return {
    value,
    label: scoreLabel(value),
    takeCount: takes.length,
    ownerCount: takes.filter(({ ownership }) => ownership === "owner").length,
    verifiedCount: takes.filter(({ verified }) => verified).length,
  };
}

export const yearScores = (takes: Take[]) =>
  yearsOf(takes).map((year) => {
    const { value, takeCount } = scoreOf(takes.filter((take) => take.year === year));
    return { year, score: value ?? 0, takeCount };
  });

export function divergentYears(takes: Take[]) {
  const overall = scoreOf(takes).value ?? 0;
  return yearScores(takes)
    .map((row) => ({ ...row, gap: tenths(row.score - overall), direction: row.score < overall ? "worse" : "better" }))
    .filter(({ takeCount, gap }) => takeCount >= DIVERGENT.takes && Math.abs(gap) >= DIVERGENT.gap);
}

/** Takes by generation, newest first. A generation that has takes on a single year is shown as that year. */
export function yearGroups(slug: string, takes: Take[]) {
  const generationOf = ({ year }: Take) =>
    GENERATIONS[slug]?.find(([, from, to]) => from <= year && year <= to)?.[0] ?? String(year);
  const newestFirst = [...takes].sort((a, b) => b.year - a.year);
  return [...groupBy(newestFirst, generationOf)].map(([key, group]) => {
    const years = yearsOf(group);
    const kind = years.length > 1 ? "generation" : "year";
    return { kind, key, label: kind === "year" ? yearSpan(years) : key, years, score: scoreOf(group).value };
  });
}

export function issueClusters(takes: Take[]) {
  const reports = takes.filter(({ issue }) => issue).sort((a, b) => a.year - b.year);
  const clusters = [...groupBy(reports, ({ issue }) => fold(issue?.summary) || `${issue?.summary}`)].flatMap(
    ([issueKey, same]) => {
      const runs: Take[][] = [];
      for (const take of same) {
        const run = runs.at(-1);
        if (run?.some(({ year }) => take.year - year <= CLUSTER_GAP_YEARS)) run.push(take);
        else runs.push([take]);
      }
      return runs.map((run) => {
        const years = yearsOf(run);
        const { takeCount: reportCount, verifiedCount } = scoreOf(run);
        const summary = run[0]?.issue?.summary;
        return { issueKey, fromYear: years[0], label: yearSpan(years), summary, reportCount, verifiedCount, years };
      });
    },
  );
  return clusters.sort((a, b) => b.reportCount - a.reportCount);
}
