import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { minify } from "terser";

/** A module as the bundler writes it: its code, its number, and the numbers of its imports. */
const MODULE = /^(__d\(function\(.*),__deps__(\)\{.*\},\d+),(\[[\d,]*\])\);$/gm;

/** Replaces `r(__deps__[3])` by `r(736)`: equal calls compress better, and the lists needn't stay in memory. */
const withNumbers = (script) =>
  script.replace(MODULE, (module, head, code, list) => {
    const numbers = JSON.parse(list);
    const direct = code.replace(/__deps__\[(\d+)\]/g, (_, index) => numbers[index]);
    return direct.includes("__deps__") ? module : `${head}${direct});`;
  });

/** Shortens names over a whole file. The bundler does it module by module, which makes the script 4% larger. */
export async function shorten(folder) {
  for (const script of readdirSync(folder, { recursive: true }).filter((file) => file.endsWith(".js"))) {
    const file = join(folder, script);
    // With a single character beyond ASCII, browsers store the whole script with two bytes a character.
    const options = { compress: false, format: { ascii_only: true } };
    writeFileSync(file, (await minify(withNumbers(readFileSync(file, "utf8")), options)).code);
  }
}
