// Finds components and hooks that the React compiler would skip: they would run without memoisation. Arguments: files;
// without any, all of the app's. A file that has passed is checked again only once it has changed.
import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { availableParallelism } from "node:os";
import { isMainThread, parentPort, Worker } from "node:worker_threads";

// Both come with Expo, which compiles the app with them.
const require = createRequire(createRequire(import.meta.url).resolve("babel-preset-expo/package.json"));

const PASSED_FILE = ".expo/compiled.json";

const appFiles = () =>
  readdirSync("src", { recursive: true })
    .filter((file) => /\.tsx?$/.test(file) && !/\.(test|rules)\.tsx?$/.test(file))
    .map((file) => `src/${file}`);

function readPassed() {
  try {
    return new Set(JSON.parse(readFileSync(PASSED_FILE, "utf8")));
  } catch {
    return new Set(); // nothing has been checked yet
  }
}

/** Resolves to the problems, and adds the hashes of the files without one to `passed`. */
async function check(files, passed) {
  const { version } = require("babel-plugin-react-compiler/package.json");
  const hashOf = (file) => createHash("sha1").update(version).update(readFileSync(file)).digest("base64");
  const hashes = new Map(files.filter(existsSync).map((file) => [file, hashOf(file)]));
  const left = [...hashes.keys()].filter((file) => !passed.has(hashes.get(file)));
  const problems = [];
  const work = () =>
    new Promise((resolve, reject) => {
      const worker = new Worker(new URL(import.meta.url));
      const next = () => {
        const file = left.shift();
        if (file) return worker.postMessage(file);
        resolve(worker.terminate());
      };
      worker.on("error", reject).on("message", ({ file, problem }) => {
        if (problem) problems.push(`${file}: ${problem}`);
        else passed.add(hashes.get(file));
        next();
      });
      next();
    });
  await Promise.all(Array.from({ length: Math.min(availableParallelism(), left.length) }, work));
  return problems;
}

function compileOnRequest() {
  const { transformSync } = require("@babel/core");
  const compiler = require("babel-plugin-react-compiler");
  parentPort.on("message", (file) => {
    try {
      const code = readFileSync(file, "utf8");
      transformSync(code, {
        filename: file,
        babelrc: false,
        configFile: false,
        code: false,
        parserOpts: { plugins: ["typescript", ...(file.endsWith("x") ? ["jsx"] : [])] },
        plugins: [[compiler, { target: "19", panicThreshold: "all_errors" }]],
      });
      parentPort.postMessage({ file });
    } catch (error) {
      parentPort.postMessage({ file, problem: error.message });
    }
  });
}

if (!isMainThread) compileOnRequest();
else {
  const given = process.argv.slice(2);
  const passed = readPassed();
  const problems = await check(given.length ? given : appFiles(), passed);
  mkdirSync(".expo", { recursive: true });
  writeFileSync(PASSED_FILE, JSON.stringify([...passed]));
  for (const problem of problems) console.error(`${problem}\n`);
  process.exit(problems.length ? 1 : 0);
}
