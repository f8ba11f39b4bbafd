import { Hono } from "hono";
import { oneOf, text, trimmed } from "@/lib/read";
import { iso, pageOf, readJson, refuse } from "../../answers";
import { membersOnly } from "../../tokens";
import type { Club, ClubMember, World } from "../../world/world";
import { notify } from "../notifications/notify";
import { followedBy } from "../rights";
import { personOf } from "../users/people";
import { showStatus } from "./memberStatus";
import {
  isActiveMember,
  isLeader,
  isOwner,
  isStaff,
  mayGrant,
  mayReadFeed,
  memberRefusal,
  membershipOf,
  NOT_ALLOWED,
  outranks,
  withClub,
} from "./rights";
import { clubNotice, hasDues, release, statusOf } from "./roster";
import { answer } from "./show";

const ROLE_WORDS = { admin: "an admin", moderator: "a moderator", member: "a member" };
const MOST_REASON = 300;

const leadersFirst = (a: ClubMember, b: ClubMember) =>
  Number(outranks(b.role, a.role)) - Number(outranks(a.role, b.role));

const takesMoney = (world: World, club: Club) =>
  hasDues(club) ||
  world.clubEvents.some(
    ({ clubId, price, cancelled, endsAt }) => clubId === club.id && price && !cancelled && endsAt > Date.now(),
  );

/** A club's members and followers, and how leaders manage them. */
export const clubMembers = (world: World) =>
  new Hono()
    .get("/members", membersOnly(world), withClub(world, isActiveMember), (c) => {
      const { club } = c.var;
      const { page, next } = pageOf(c, [...club.members].sort(leadersFirst), { usual: 50 });
      const members = page.map(({ memberId, role, createdAt, customRoleIds = [] }) => ({
        userId: memberId,
        user: personOf(world, memberId, c.req.url),
        role,
        // Only leaders see whose dues are late.
        status: isLeader(club, c.var) ? statusOf(club, memberId) : undefined,
        joinedAt: iso(createdAt),
        customRoleIds,
      }));
      return answer(c, { members, nextToken: next });
    })
    .get("/members/:user/status", membersOnly(world), withClub(world), (c) => {
      const { club, memberId } = c.var;
      const userId = c.req.param("user");
      if (userId !== memberId && !isLeader(club, c.var)) return refuse(c, 403, "NOT_ALLOWED", NOT_ALLOWED);
      const member = [...club.members, ...club.awaitingDues].find((one) => one.memberId === userId);
      if (!member) return refuse(c, 404, "NOT_A_MEMBER", "They aren't a member of this club.");
      return answer(c, showStatus(world, club, member, memberId, c.req.url));
    })
    .put("/members/:user/role", membersOnly(world), withClub(world), async (c) => {
      const role = oneOf(["admin", "moderator", "member"] as const, (await readJson(c)).role);
      const { club, memberId } = c.var;
      const target = membershipOf(club, c.req.param("user"));
      const refusal = memberRefusal(c, club, c.var, target);
      if (refusal) return refusal;
      if (!target || !role) return refuse(c, 400, "BAD_REQUEST", "Pick a role.");
      if (!mayGrant(club, c.var, role)) return refuse(c, 403, "NOT_ALLOWED", NOT_ALLOWED);
      if (target.role === role) return answer(c, { role, unchanged: true });
      target.role = role;
      notify(world, target.memberId, clubNotice(club, "club_role_changed", `You're ${ROLE_WORDS[role]} now`, memberId));
      return answer(c, { role, unchanged: false });
    })
    .post("/members/:user/remove", membersOnly(world), withClub(world), async (c) => {
      const reason = trimmed((await readJson(c)).reason).slice(0, MOST_REASON);
      const { club } = c.var;
      const userId = c.req.param("user");
      const refusal = memberRefusal(c, club, c.var, membershipOf(club, userId));
      if (refusal) return refusal;
      release(world, club, userId, "seller_removed");
      club.removed.push({ memberId: userId, createdAt: Date.now() });
      notify(
        world,
        userId,
        clubNotice(club, "club_member_removed", `You were removed from the club. ${reason}`.trim()),
      );
      return answer(c);
    })
    .post("/transfer-ownership", membersOnly(world), withClub(world), async (c) => {
      const userId = text((await readJson(c)).userId);
      // Checked after the body has been read: of two concurrent transfers, the second no longer comes from the owner.
      const { club, memberId } = c.var;
      if (!isOwner(club, c.var)) return refuse(c, 403, "NOT_ALLOWED", NOT_ALLOWED);
      const heir = membershipOf(club, userId);
      const refusal = memberRefusal(c, club, c.var, heir);
      if (refusal) return refusal;
      if (!heir || heir.pastDue || heir.leaving) return refuse(c, 409, "MEMBER_CHANGED", "Their membership is ending.");
      if (takesMoney(world, club) && !isStaff(c.var))
        return refuse(c, 409, "TRANSFER_NEEDS_SUPPORT", "This club takes money. Contact support to hand it over.");
      for (const member of club.members) if (member.role === "owner") member.role = "admin";
      heir.role = "owner";
      notify(world, userId, clubNotice(club, "club_role_changed", "You own the club now", memberId));
      return answer(c);
    })
    .get(
      "/followers",
      membersOnly(world),
      withClub(world, mayReadFeed, "Only the club and its fans can see who follows it."),
      (c) => {
        const { club, memberId } = c.var;
        const followed = new Set(followedBy(world, memberId));
        const { page, next } = pageOf(c, [...club.followers].reverse(), { usual: 50 });
        const fans = page.map((id) => {
          const user = personOf(world, id, c.req.url);
          return { ...user, user, viewerFollows: followed.has(id), isViewer: id === memberId };
        });
        return answer(c, { fans, nextToken: next });
      },
    );
