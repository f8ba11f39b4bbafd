import { cutText } from "@/lib/text";

const ENTITIES: Record<string, string> = { amp: "&", lt: "<", gt: ">", quot: '"', apos: "'", nbsp: " " };

function decodeEntity(entity: string, name: string) {
  if (!name.startsWith("#")) return Object.hasOwn(ENTITIES, name) ? `${ENTITIES[name]}` : entity;
  const code = Number(name.replace("#", "0"));
  return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : entity;
}

const plain = (html = "", most = 300) =>
  cutText(
    html
      .replace(/&(#?\w{1,8});/g, decodeEntity)
      .replace(/\s+/g, " ")
      .trim(),
    most,
  );

function attributeOf(tag: string, names: string) {
  const [, double, single] = new RegExp(`\\s(?:${names})=(?:"([^"]*)"|'([^']*)')`, "i").exec(tag) ?? [];
  return double ?? single;
}

/** The title, description and picture that a page's head gives for link previews. Null without a title. */
export function pageCard(html: string, url: URL) {
  const tags = html.match(/<meta\s[^<>]{1,4000}>/gi) ?? [];
  const meta = new Map(tags.map((tag) => [attributeOf(tag, "property|name"), attributeOf(tag, "content")]));
  const title = plain(meta.get("og:title") || /<title[^<>]*>([^<]*)/i.exec(html)?.[1]);
  const picture = plain(meta.get("og:image"), 2048);
  const image = picture && URL.canParse(picture, url.href) ? new URL(picture, url).href : "";
  if (!title) return null;
  return {
    title,
    description: plain(meta.get("og:description") || meta.get("description")),
    siteName: plain(meta.get("og:site_name")) || url.hostname,
    image: /^https?:/.test(image) ? image : null,
  };
}
