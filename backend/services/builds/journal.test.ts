import { caller } from "@tests/services";
import { memberId } from "../../world/people";
import { everyday } from "../../world/scenarios/everyday";
import type { Entry } from "../../world/world";
import { flip } from "../likes";

test("an entry comes with its build, photos, fitted parts and counts", async () => {
  const world = { ...everyday(), interactions: [] };
  const entry = world.entries.find(({ title }) => title === "The carburettors finally agree with each other") as Entry;
  entry.pictures = [{ picture: "vanilla-front.jpg" }, { picture: "vanilla-lamp.jpg", caption: "Chrome" }];
  flip(world, memberId("chidi"), "like", { contentType: "journey", contentId: entry.id });

  const { data } = await caller(world)("chidi", "GET", `/builds/journey/${entry.id}`);
  expect(data.update).toMatchObject({
    userId: memberId("marit"),
    build: { title: "Vanilla, slowly", make: "BMW" },
    images: [
      { order: 0, isPrimary: true },
      { order: 1, isPrimary: false, caption: "Chrome" },
    ],
    modifications: { parts: ["Throttle linkage", "Main jets, 130"], mileageAtFitting: 147_100 },
    likeCount: 1,
    isLiked: true,
    commentCount: 0,
  });
});
