import { Hono } from "hono";
import type { World } from "../../world/world";
import { cars } from "./cars";
import { stockPhotos } from "./stockPhotos";
import { writing } from "./writing";

/** What is known and said of car models. */
export const carTakes = (world: World) =>
  new Hono().route("/", stockPhotos(world)).route("/", writing(world)).route("/", cars(world));
