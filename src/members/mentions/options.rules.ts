import { isOrganizerPage, ORGANIZER_LABEL } from "@/levels/organizers.rules";
import { type Raw, text } from "@/lib/read";
import { type MentionHint, shopToken } from "./bioMentions.rules";

/** A member or shop that a bio can mention; `token` is the handle inserted into the text. */
export type MentionOption = { token: string; title: string; subtitle: string; mention: Omit<MentionHint, "token"> };

const MOST = 5;

const readOptions = (records: readonly Raw[], read: (record: Raw) => MentionOption | null) =>
  records
    .map(read)
    .filter((option) => option !== null)
    .slice(0, MOST);

const looksOf = ({ avatar, verified }: Raw) => ({ avatar: text(avatar) || null, verified: verified === true });

export function memberOption(member: Raw): MentionOption | null {
  const username = text(member.username);
  if (!member.id || !username) return null;
  const label = `@${username}`;
  return {
    token: username,
    title: text(member.displayName) || username,
    subtitle: isOrganizerPage(member) ? `${label} · ${ORGANIZER_LABEL}` : label,
    mention: { kind: "user", id: String(member.id), label, username, ...looksOf(member) },
  };
}

export const memberOptions = (members: readonly Raw[]) => readOptions(members, memberOption);

export const shopOptions = (shops: readonly Raw[]) =>
  readOptions(shops, (shop) => {
    const token = shopToken(shop);
    const label = text(shop.businessName);
    if (!shop.id || !token) return null;
    return {
      token,
      title: label,
      subtitle: [text(shop.city), text(shop.province)].filter(Boolean).join(", ") || "Shop",
      mention: { kind: "shop", id: String(shop.id), label, slug: text(shop.slug) || null, ...looksOf(shop) },
    };
  });
