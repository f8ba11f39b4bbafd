import { randomUUID } from "node:crypto";
import { Hono } from "hono";
import { MAX_PARTNERS } from "@/clubs/profile/partner.rules";
import {
  MAX_CUSTOM_ROLES,
  MAX_ROLES_PER_MEMBER,
  ROLE_COLORS,
  roleLabelProblem,
  tidyRoleLabel,
} from "@/clubs/profile/roles.rules";
import { oneOf, records, text, texts } from "@/lib/read";
import { iso, readJson, refuse } from "../../answers";
import { pictureUrl } from "../../pictures";
import { membersOnly } from "../../tokens";
import type { Club, World } from "../../world/world";
import { isUploadOf, makePhotoUpload } from "../uploads";
import { findMember, goneAs } from "../users/people";
import { isActiveMember, isAdmin, membershipOf, withClub } from "./rights";
import { answer } from "./show";

const PICTURE_FIELDS = [
  ["logoUrl", "emblem"],
  ["coverImage", "cover"],
] as const;
const COLORS = ROLE_COLORS.map(({ value }) => value);

/** Undefined for what can't be a partner: a personal account, or a shop or page that no longer exists. */
function showPartner(world: World, { type, id, createdAt }: Club["partners"][number], url: string) {
  const common = { type, id, addedAt: iso(createdAt) };
  if (type === "shop") {
    const shop = world.shops.find((one) => one.id === id);
    if (!shop) return undefined;
    const { name, slug, category, verified, place, sign } = shop;
    return {
      ...common,
      kind: "shop",
      name,
      slug,
      category,
      verified,
      location: place.city,
      logo: pictureUrl(sign, url),
    };
  }
  const member = findMember(world, id);
  const kind = member?.profileKind ?? (member?.isBrand ? "brand" : undefined);
  if (!member || !kind || goneAs(world, member)) return undefined;
  const { name, username, avatar, isBrand } = member;
  return { ...common, kind, name: name || username, username, verified: isBrand, logo: pictureUrl(avatar, url) };
}

/** A club's custom roles, partners and pictures. */
export const clubProfile = (world: World) =>
  new Hono()
    .put("/roles", membersOnly(world), withClub(world, isAdmin), async (c) => {
      const { club } = c.var;
      const { roles } = await readJson(c);
      if (!Array.isArray(roles) || roles.length > MAX_CUSTOM_ROLES)
        return refuse(c, 400, "BAD_REQUEST", `A club has up to ${MAX_CUSTOM_ROLES} roles.`);
      const unclaimed = new Set(club.customRoles.map(({ id }) => id));
      const customRoles = records(roles).map(({ id, label, color }) => ({
        id: unclaimed.delete(text(id)) ? text(id) : randomUUID(),
        label: tidyRoleLabel(label),
        color: oneOf(COLORS, color),
      }));
      const labels = customRoles.map(({ label }) => label);
      const problem = labels.map((label, index) => roleLabelProblem(label, labels.slice(0, index))).find(Boolean);
      if (problem) return refuse(c, 400, "BAD_REQUEST", problem);
      club.customRoles = customRoles;
      for (const member of club.members)
        member.customRoleIds = member.customRoleIds?.filter((id) => !unclaimed.has(id));
      return answer(c, { customRoles });
    })
    .put("/members/:user/custom-roles", membersOnly(world), withClub(world, isAdmin), async (c) => {
      const { club } = c.var;
      const customRoleIds = [...new Set(texts((await readJson(c)).roleIds))];
      const member = membershipOf(club, c.req.param("user"));
      if (!member) return refuse(c, 404, "NOT_A_MEMBER", "That person isn't a member of this club any more.");
      if (customRoleIds.length > MAX_ROLES_PER_MEMBER)
        return refuse(c, 400, "BAD_REQUEST", `A member holds up to ${MAX_ROLES_PER_MEMBER} roles.`);
      if (!customRoleIds.every((id) => club.customRoles.some((role) => role.id === id)))
        return refuse(c, 400, "BAD_REQUEST", "The club no longer has one of those roles.");
      member.customRoleIds = customRoleIds;
      return answer(c, { customRoleIds });
    })
    .get("/partners", membersOnly(world), withClub(world, isActiveMember), (c) =>
      answer(c, { partners: c.var.club.partners.flatMap((one) => showPartner(world, one, c.req.url) ?? []) }),
    )
    .post("/partners", membersOnly(world), withClub(world, isAdmin), async (c) => {
      const { club } = c.var;
      const { type, id } = await readJson(c);
      const added = { type: oneOf(["user", "shop"] as const, type) ?? "user", id: text(id), createdAt: Date.now() };
      const partner = showPartner(world, added, c.req.url);
      if (!partner) return refuse(c, 400, "NOT_A_BUSINESS", "Only shops, brands and organizer pages can be added.");
      const current = club.partners.filter((one) => showPartner(world, one, c.req.url));
      if (current.some((one) => one.type === added.type && one.id === added.id))
        return refuse(c, 409, "ALREADY_ADDED", "They're already on the club's list.");
      if (current.length >= MAX_PARTNERS)
        return refuse(c, 409, "TOO_MANY", `A club shows up to ${MAX_PARTNERS} partners.`);
      club.partners = [...current, added];
      return answer(c, { partner }, 201);
    })
    .delete("/partners/:type/:partner", membersOnly(world), withClub(world, isAdmin), (c) => {
      const { club } = c.var;
      const { type, partner } = c.req.param();
      club.partners = club.partners.filter((one) => one.type !== type || one.id !== partner);
      return answer(c);
    })
    .post("/branding/upload-url", membersOnly(world), withClub(world, isAdmin), async (c) => {
      const upload = makePhotoUpload(world, c.req.url, c.var.memberId, text((await readJson(c)).contentType));
      if (!upload) return refuse(c, 400, "BAD_REQUEST", "Only photos can be uploaded.");
      return answer(c, { uploadUrl: upload.uploadUrl, publicUrl: upload.fileUrl });
    })
    .put("/branding", membersOnly(world), withClub(world, isAdmin), async (c) => {
      const { club, memberId } = c.var;
      const body = await readJson(c);
      const changed = PICTURE_FIELDS.filter(([sent]) => sent in body);
      if (!changed.every(([sent]) => body[sent] === null || isUploadOf(world, memberId)(body[sent])))
        return refuse(c, 400, "BAD_REQUEST", "Upload the picture first.");
      for (const [sent, field] of changed) club[field] = text(body[sent]) || undefined;
      const shown = PICTURE_FIELDS.map(([sent, field]) => [sent, pictureUrl(club[field], c.req.url) ?? null]);
      return answer(c, Object.fromEntries(shown));
    });
