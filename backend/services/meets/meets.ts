import { Hono } from "hono";
import type { World } from "../../world/world";
import { attendance } from "./attendance";
import { lists } from "./lists";
import { page } from "./page";

/** The meets service. Topics with fixed paths come before those that begin with an id. */
export const meets = (world: World) =>
  new Hono().route("/", lists(world)).route("/", page(world)).route("/", attendance(world));
