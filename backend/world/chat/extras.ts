import { idOf } from "../ids";
import { memberId } from "../people";
import type { Sticker, WebPage } from "./records";

export const stickers = (): Sticker[] =>
  ["ember-wheel.jpg", "dune-wheel.jpg"].map((picture) => ({
    id: idOf(`sticker ${picture}`),
    ownerId: memberId("marit"),
    picture,
  }));

export const webPages = (): WebPage[] => [
  {
    id: "https://backroads.example/forks-of-the-credit",
    title: "Forks of the Credit: the one hairpin worth the drive",
    description: "When to go, where to park, and which bakery opens before the cyclists arrive.",
    siteName: "Backroads",
    picture: "forest-front.jpg",
  },
];
