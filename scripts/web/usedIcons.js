// The icon font has 390 kB and 1,357 glyphs. The built web app gets only the glyphs whose names occur in src/.
const { mkdirSync, readdirSync, readFileSync, writeFileSync } = require("node:fs");
const { join } = require("node:path");
const allCodes = require("@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/Ionicons.json");

/** The tables of a TrueType font by their tags. */
function tablesOf(font) {
  const tables = {};
  for (let at = 12; at < 12 + 16 * font.readUInt16BE(4); at += 16) {
    const start = font.readUInt32BE(at + 8);
    tables[font.toString("latin1", at, at + 4)] = font.subarray(start, start + font.readUInt32BE(at + 12));
  }
  return tables;
}

function fontOf(header, tables) {
  const directory = Buffer.alloc(16 * Object.keys(tables).length);
  let start = header.length + directory.length;
  const bodies = Object.entries(tables).map(([tag, table], index) => {
    const body = Buffer.concat([table], Math.ceil(table.length / 4) * 4);
    let checksum = 0;
    for (let at = 0; at < body.length; at += 4) checksum = (checksum + body.readUInt32BE(at)) >>> 0;
    let at = 16 * index + directory.write(tag, 16 * index, "latin1");
    for (const value of [checksum, start, table.length]) at = directory.writeUInt32BE(value, at);
    start += body.length;
    return body;
  });
  return Buffer.concat([header, directory, ...bodies]);
}

/** The index of a character's glyph, from the font's first character map (format 4). */
function glyphOf(cmap, code) {
  const map = cmap.subarray(cmap.readUInt32BE(8));
  const row = map.readUInt16BE(6);
  let segment = 0;
  while (map.readUInt16BE(14 + segment) < code) segment += 2;
  const [first, delta, offset] = [1, 2, 3].map((column) => map.readUInt16BE(16 + column * row + segment));
  const glyph = offset ? map.readUInt16BE(16 + 3 * row + segment + offset + 2 * (code - first)) : code;
  return (glyph + delta) & 0xffff;
}

/** The same font with all other glyphs blank. */
function withOnly(font, codes) {
  const tables = tablesOf(font);
  const kept = new Set(codes.map((code) => glyphOf(tables.cmap, code)));
  const loca = Buffer.alloc(tables.loca.length);
  const outlines = [];
  for (let at = 4; at < loca.length; at += 4) {
    const [from, to] = [at - 4, at].map((one) => tables.loca.readUInt32BE(one));
    const outline = tables.glyf.subarray(from, kept.has(at / 4 - 1) ? to : from);
    outlines.push(outline);
    loca.writeUInt32BE(loca.readUInt32BE(at - 4) + outline.length, at);
  }
  // Version 3 of this table has no glyph names.
  const post = Buffer.concat([Buffer.from([0, 3, 0, 0]), tables.post.subarray(4, 32)]);
  return fontOf(font.subarray(0, 12), { ...tables, glyf: Buffer.concat(outlines), loca, post });
}

/** Writes assets/fonts/used/, which git ignores. A name counts where it occurs as a whole between double quotes. */
exports.writeUsedIcons = (root) => {
  const source = readdirSync(join(root, "src"), { recursive: true })
    .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
    .map((file) => readFileSync(join(root, "src", file), "utf8"));
  const words = new Set(source.join().match(/(?<=")[a-z\d-]+(?=")/g));
  const codes = Object.fromEntries(Object.entries(allCodes).filter(([name]) => words.has(name)));

  const fonts = join(root, "assets/fonts");
  mkdirSync(join(fonts, "used"), { recursive: true });
  writeFileSync(join(fonts, "used/codes.json"), JSON.stringify(codes));
  writeFileSync(
    join(fonts, "used/icons.ttf"),
    withOnly(readFileSync(join(fonts, "ionicons.ttf")), Object.values(codes)),
  );
};
