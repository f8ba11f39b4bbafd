// Fetches linked pages. Members choose the addresses, so requests to this machine or its network are refused.
import { type LookupAddress, lookup } from "node:dns";
import { get as getHttp, type IncomingMessage } from "node:http";
import { get as getHttps } from "node:https";
import { BlockList, isIP, type LookupFunction } from "node:net";

const MAX_REDIRECTS = 3;
const MAX_PAGE_BYTES = 256 * 1024;
const MAX_PICTURE_BYTES = 5 * 1024 * 1024;
const TIMEOUT_MS = 4000;

function rangesOf(family: "ipv4" | "ipv6", subnets: string) {
  const ranges = new BlockList();
  for (const [network = "", bits] of subnets.split(" ").map((subnet) => subnet.split("/"))) {
    ranges.addSubnet(network, Number(bits), family);
  }
  return (address: string) => ranges.check(address, family);
}

const isReservedV4 = rangesOf(
  "ipv4",
  "0.0.0.0/8 10.0.0.0/8 100.64.0.0/10 127.0.0.0/8 169.254.0.0/16 172.16.0.0/12 192.0.0.0/24 192.168.0.0/16 198.18.0.0/15 224.0.0.0/3",
);
const isGlobalV6 = rangesOf("ipv6", "2000::/3");
/** These ranges embed an IPv4 address, which may be private. */
const isTunnelV6 = rangesOf("ipv6", "2001::/32 2002::/16");

export const isPublicAddress = (address: string) =>
  isIP(address) === 4 ? !isReservedV4(address) : isGlobalV6(address) && !isTunnelV6(address);

export type IsAllowed = (address: string) => boolean;

/** Checks the addresses that the socket is about to use: a separate lookup could return others. */
const checkedLookup =
  (isAllowed: IsAllowed): LookupFunction =>
  (host, options, done) =>
    lookup(host, { ...options, all: true }, (error, found: LookupAddress[] = []) => {
      const [first] = found;
      if (error || !first || !found.every(({ address }) => isAllowed(address))) {
        return done(error ?? new Error("The host isn't public"), []);
      }
      return options.all ? done(null, found) : done(null, first.address, first.family);
    });

function request(url: URL, isAllowed: IsAllowed, signal: AbortSignal) {
  const host = url.hostname.replace(/^\[|\]$/g, "");
  const get = { "http:": getHttp, "https:": getHttps }[url.protocol];
  // Sockets don't look up a host that is an IP address, so it is checked here.
  if (!get || url.username || (isIP(host) && !isAllowed(host))) throw new Error("The address isn't public");
  const options = { agent: false, lookup: checkedLookup(isAllowed), signal, headers: { accept: "text/html, image/*" } };
  return new Promise<IncomingMessage>((resolve, reject) => get(url, options, resolve).on("error", reject));
}

async function readStart(response: IncomingMessage, most: number) {
  const parts: Buffer[] = [];
  let size = 0;
  for await (const part of response) {
    parts.push(part);
    size += part.length;
    if (size >= most) break;
  }
  return Buffer.concat(parts).subarray(0, most);
}

/** The start of the file at a public address, if it has the wanted type. Null otherwise, and after any failure. */
async function fetchStart(address: string, type: RegExp, most: number, isAllowed: IsAllowed) {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), TIMEOUT_MS);
  try {
    let url = new URL(address);
    for (let redirects = 0; redirects <= MAX_REDIRECTS; redirects++) {
      const response = await request(url, isAllowed, abort.signal);
      const { statusCode = 0, headers } = response;
      const [found] = type.exec(headers["content-type"] ?? "") ?? [];
      if (statusCode === 200 && found) return { url, type: found, bytes: await readStart(response, most) };
      response.destroy();
      if (statusCode < 300 || statusCode > 399 || !headers.location) break;
      url = new URL(headers.location, url);
    }
    return null;
  } catch {
    return null;
  } finally {
    clearTimeout(timer);
  }
}

export async function fetchPage(address: string, isAllowed: IsAllowed = isPublicAddress) {
  const page = await fetchStart(address, /html/i, MAX_PAGE_BYTES, isAllowed);
  return page && { url: page.url, html: page.bytes.toString() };
}

/** Null when the picture is too large: half a picture can't be shown. */
export async function fetchPicture(address: string, isAllowed: IsAllowed = isPublicAddress) {
  const picture = await fetchStart(address, /^image\/(jpeg|png|webp|gif)/i, MAX_PICTURE_BYTES, isAllowed);
  return picture && picture.bytes.length < MAX_PICTURE_BYTES ? picture : null;
}
