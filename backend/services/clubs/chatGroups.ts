// The chat groups of clubs: a member's list of them, and their management.
import { randomUUID } from "node:crypto";
import { type Context, Hono } from "hono";
import { validateGroupName } from "@/clubs/chat/groups.rules";
import { iso, readJson, refuse } from "../../answers";
import { pictureUrl } from "../../pictures";
import { membersOnly } from "../../tokens";
import { emptyGroup, firstGroups } from "../../world/chat/clubChats";
import type { Club, ClubChat, World } from "../../world/world";
import { unreadIn } from "../chat/thread/room";
import { nameOf, previewOf } from "../chat/thread/show";
import { choiceFields, clubThread, mayPost, showGroup } from "./chatRoom";
import { findClub, isAdmin, isInClub, membershipOf, type Viewer, withClub } from "./rights";
import { answer } from "./show";

type Member = Viewer & { memberId: string };

const MAX_UNREAD = 99;
const GROUP_GONE = "This group is gone.";

/** A club gets its first groups when they are first asked for. */
function groupsOf(world: World, club: Club) {
  const mine = () => world.clubChats.filter(({ clubId }) => clubId === club.id);
  if (!mine().length) world.clubChats.push(...firstGroups(club));
  return mine();
}

function listedGroup(world: World, club: Club, group: ClubChat, viewer: Member) {
  const last = group.messages.at(-1);
  const unread = unreadIn(group, viewer.memberId, membershipOf(club, viewer.memberId)?.createdAt);
  return {
    ...showGroup(group),
    canPost: mayPost(club, group, viewer),
    ...choiceFields(group, viewer.memberId),
    lastMessagePreview: last ? previewOf(last) : null,
    lastMessageAt: last ? iso(last.createdAt) : null,
    lastSenderId: last?.authorId ?? null,
    lastSenderName: last ? nameOf(world, last.authorId) : null,
    unreadCount: Math.min(unread, MAX_UNREAD),
    unreadCapped: unread > MAX_UNREAD,
  };
}

const totalOf = (counts: number[]) => counts.reduce((sum, count) => sum + count, 0);

function listedClub(world: World, club: Club, viewer: Member, url: string) {
  const groups = groupsOf(world, club).map((group) => listedGroup(world, club, group, viewer));
  return {
    club: {
      id: club.id,
      name: club.name,
      image: pictureUrl(club.emblem ?? club.cover, url),
      role: membershipOf(club, viewer.memberId)?.role,
      memberCount: club.members.length,
      canManage: isAdmin(club, viewer),
      official: club.official === true,
    },
    groups,
    unreadTotal: totalOf(groups.map(({ unreadCount }) => unreadCount)),
    unreadCapped: groups.some(({ unreadCapped }) => unreadCapped),
    lastActivityAt:
      groups
        .flatMap(({ lastMessageAt }) => lastMessageAt ?? [])
        .sort()
        .at(-1) ?? null,
  };
}

function refuseName(c: Context, others: ClubChat[], sent: unknown) {
  const { value, error } = validateGroupName(sent);
  if (error !== undefined) return refuse(c, 400, "BAD_REQUEST", error);
  const taken = others.some(({ name }) => name.toLowerCase() === value.toLowerCase());
  return taken ? refuse(c, 409, "NAME_TAKEN", "There is a group with that name already.") : null;
}

const nameIn = (sent: unknown) => validateGroupName(sent).value ?? "";

export function clubChats(world: World) {
  const signedIn = membersOnly(world);
  const forAdmins = withClub(world, isAdmin, "Only club admins can manage groups.");
  return new Hono()
    .get("/me/club-chats", signedIn, (c) => {
      const mine = world.clubs.filter((club) => findClub(world, club.id) && isInClub(club, c.var));
      const clubs = mine.map((club) => listedClub(world, club, c.var, c.req.url));
      clubs.sort((a, b) => (b.lastActivityAt ?? "").localeCompare(a.lastActivityAt ?? ""));
      return c.json({
        success: true,
        clubs,
        unreadTotal: totalOf(clubs.map((one) => one.unreadTotal)),
        truncated: false,
      });
    })
    .get("/clubs/:id/chat/groups", signedIn, withClub(world, isInClub), (c) =>
      answer(c, { groups: listedClub(world, c.var.club, c.var, c.req.url).groups }),
    )
    .post("/clubs/:id/chat/groups", signedIn, forAdmins, async (c) => {
      const { club } = c.var;
      const { name, adminOnly } = await readJson(c);
      const refusal = refuseName(c, groupsOf(world, club), name);
      if (refusal) return refusal;
      const group = { ...emptyGroup(club, nameIn(name)), id: randomUUID(), adminOnly: adminOnly === true };
      world.clubChats.push({ ...group, createdAt: Date.now() });
      return answer(c, { group: listedGroup(world, club, group, c.var) }, 201);
    })
    .put("/clubs/:id/chat/groups/:groupId", signedIn, forAdmins, async (c) => {
      const groups = groupsOf(world, c.var.club);
      const group = groups.find(({ id }) => id === c.req.param("groupId"));
      if (!group) return refuse(c, 404, "NOT_FOUND", GROUP_GONE);
      const { name = group.name, adminOnly = group.adminOnly } = await readJson(c);
      const refusal = refuseName(
        c,
        groups.filter((other) => other !== group),
        name,
      );
      if (refusal) return refusal;
      Object.assign(group, { name: nameIn(name), adminOnly: adminOnly === true });
      return answer(c, { group: listedGroup(world, c.var.club, group, c.var) });
    })
    .delete("/clubs/:id/chat/groups/:groupId", signedIn, forAdmins, (c) => {
      const group = groupsOf(world, c.var.club).find(({ id }) => id === c.req.param("groupId"));
      if (!group) return refuse(c, 404, "NOT_FOUND", GROUP_GONE);
      if (group.pinned) return refuse(c, 409, "NOT_ALLOWED", "The announcements group can't be deleted.");
      world.clubChats = world.clubChats.filter((other) => other !== group);
      return answer(c);
    })
    .route("/chat/groups/:groupId", clubThread(world));
}
