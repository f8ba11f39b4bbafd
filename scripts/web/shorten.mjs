import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { minify } from "terser";

/** A module as the bundler writes it: its code, its number, and the numbers of what it imports. */
const MODULE = /^(__d\(function\(.*),__deps__(\)\{.*\},\d+),(\[[\d,]*\])\);$/gm;

/** `r(__deps__[3])` becomes `r(736)`: the same text in every module compresses well, and no lists stay in memory. */
const withNumbers = (script) =>
  script.replace(MODULE, (module, head, code, list) => {
    const numbers = JSON.parse(list);
    const direct = code.replace(/__deps__\[(\d+)\]/g, (_, index) => numbers[index]);
    return direct.includes("__deps__") ? module : `${head}${direct});`;
  });

/** Names are shortened over a whole file: module by module, as the bundler does it, costs 4% of what a phone loads. */
export async function shorten(folder) {
  for (const script of readdirSync(folder, { recursive: true }).filter((file) => file.endsWith(".js"))) {
    const file = join(folder, script);
    // One character beyond ASCII, and a browser keeps the whole script at two bytes a character.
    const options = { compress: false, format: { ascii_only: true } };
    writeFileSync(file, (await minify(withNumbers(readFileSync(file, "utf8")), options)).code);
  }
}
