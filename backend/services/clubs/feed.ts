import { randomUUID } from "node:crypto";
import { Hono } from "hono";
import { text, texts, trimmed } from "@/lib/read";
import { readJson, refuse } from "../../answers";
import { maybeMember, membersOnly } from "../../tokens";
import type { ClubPost, World } from "../../world/world";
import { notify } from "../notifications/notify";
import { isUploadOf, makePhotoUpload } from "../uploads";
import { checkInTo, recapProblem } from "./calendar";
import { postProblem, showPosts } from "./posts";
import { idsFrom, isActiveMember, isInClub, isLeader, mayReadFeed, withClub } from "./rights";
import { clubNotice, memberName } from "./roster";
import { answer } from "./show";

const POSTS_SHOWN = 50;

export const clubFeed = (world: World) =>
  new Hono()
    .get("/posts", maybeMember(world), withClub(world, mayReadFeed, "This feed is for the club's members."), (c) => {
      const { club, memberId } = c.var;
      const newest = world.clubPosts
        .filter(({ clubId }) => clubId === club.id)
        .sort((a, b) => b.createdAt - a.createdAt)
        .slice(0, POSTS_SHOWN);
      const posts = newest.map(showPosts(world, memberId, c.req.url));
      return answer(c, { posts, viewerCanModerate: isLeader(club, c.var) });
    })
    .post("/posts", membersOnly(world), withClub(world, isActiveMember, "Only members can post."), async (c) => {
      const { club, memberId } = c.var;
      const { content, images, eventId } = await readJson(c);
      const words = trimmed(content);
      const pictures = texts(images);
      const event = world.clubEvents.find(({ id, clubId }) => id === eventId && clubId === club.id);
      const problem =
        postProblem(words, pictures, isUploadOf(world, memberId)) ?? (eventId ? recapProblem(event, pictures) : null);
      if (problem) return refuse(c, 400, "BAD_REQUEST", problem);
      const post: ClubPost = {
        id: randomUUID(),
        clubId: club.id,
        authorId: memberId,
        words,
        pictures,
        eventId: event?.id,
        createdAt: Date.now(),
      };
      world.clubPosts.push(post);
      if (event) checkInTo(event, memberId, "photo");
      const notice = clubNotice(club, "club_post", `${memberName(world, memberId)} posted in the club`, memberId);
      notify(world, idsFrom(club, "member"), notice);
      return answer(c, { post: showPosts(world, memberId, c.req.url)(post), attendanceVerified: !!event }, 201);
    })
    .post("/upload-image", membersOnly(world), withClub(world, isInClub), async (c) => {
      const upload = makePhotoUpload(world, c.req.url, c.var.memberId, text((await readJson(c)).contentType));
      if (!upload) return refuse(c, 400, "BAD_REQUEST", "Only photos can be uploaded.");
      return answer(c, { uploadUrl: upload.uploadUrl, publicUrl: upload.fileUrl });
    });
