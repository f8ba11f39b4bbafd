import { Hono } from "hono";
import { record } from "@/lib/read";
import { readJson, refuse } from "../../answers";
import { membersOnly } from "../../tokens";
import type { ClubMember, World } from "../../world/world";
import { checkBroughtCar } from "../garage/carRules";
import { notify } from "../notifications/notify";
import { idsFrom, isLeader, membershipOf, NOT_ALLOWED, withClub } from "./rights";
import { clubNotice, memberName } from "./roster";
import { answer } from "./show";

const setClubCar = (member: ClubMember, carId: string) =>
  Object.assign(member, { carId, carRemovedAt: undefined, pendingCar: undefined });

/** Members' club cars. A club that reviews its members also reviews their cars, except the owner's. */
export const clubCars = (world: World) =>
  new Hono()
    .put("/my-vehicle", membersOnly(world), withClub(world), async (c) => {
      const { vehicleId } = record((await readJson(c)).vehicle);
      const { club, memberId } = c.var;
      const own = membershipOf(club, memberId);
      if (!own) return refuse(c, 403, "NOT_ALLOWED", NOT_ALLOWED);
      const checked = checkBroughtCar(world, memberId, vehicleId, club.restriction);
      if (!checked.car) return refuse(c, 400, checked.code, checked.error);
      if (checked.car.hidden) return refuse(c, 400, "VEHICLE_HIDDEN", "A hidden car can't be a club car.");
      const pending = club.joinMode === "approval" && own.role !== "owner";
      if (pending) {
        own.pendingCar = { carId: checked.car.id, submittedAt: Date.now() };
        const words = `${memberName(world, memberId)} submitted a car`;
        notify(world, idsFrom(club, "moderator"), clubNotice(club, "club", words, memberId, `/members/${memberId}`));
      } else setClubCar(own, checked.car.id);
      return answer(c, { pending });
    })
    .post("/members/:user/club-car", membersOnly(world), withClub(world, isLeader), async (c) => {
      const { decision } = await readJson(c);
      const { club, memberId } = c.var;
      const member = membershipOf(club, c.req.param("user"));
      if (decision !== "approve" && decision !== "decline") return refuse(c, 400, "BAD_REQUEST", "Approve or decline.");
      if (!member?.pendingCar) return refuse(c, 409, "NOTHING_PENDING", "No car of theirs is waiting any more.");
      if (member.memberId === memberId) return refuse(c, 403, "SELF", "Another leader has to review your car.");
      if (decision === "approve") setClubCar(member, member.pendingCar.carId);
      else member.pendingCar = undefined;
      notify(world, member.memberId, clubNotice(club, "club", `Your club car was ${decision}d`, memberId));
      return answer(c);
    });
