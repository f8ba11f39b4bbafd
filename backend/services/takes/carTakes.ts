import { Hono } from "hono";
import type { World } from "../../world/world";
import { cars } from "./cars";
import { stockPhotos } from "./stockPhotos";
import { writing } from "./writing";

/** Takes on car models, and stock photos of them. */
export const carTakes = (world: World) =>
  new Hono().route("/", stockPhotos(world)).route("/", writing(world)).route("/", cars(world));
