// Finds components and hooks that the React compiler would skip: they would run without memoisation. Arguments: files;
// without any, all of the app's, the changed ones first.
import { spawnSync } from "node:child_process";
import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { availableParallelism } from "node:os";
import { isMainThread, parentPort, Worker } from "node:worker_threads";

// Both come with Expo, which compiles the app with them.
const require = createRequire(createRequire(import.meta.url).resolve("babel-preset-expo/package.json"));

const git = (...args) => spawnSync("git", args, { encoding: "utf8" }).stdout.split("\n").filter(Boolean);

function filesToCheck() {
  const all = git("ls-files", "--cached", "--others", "--exclude-standard", "src").filter(
    (file) => /\.tsx?$/.test(file) && !/\.(test|rules)\.tsx?$/.test(file),
  );
  const changed = new Set(git("diff", "--name-only", "HEAD"));
  return all.sort((a, b) => Number(changed.has(b)) - Number(changed.has(a)));
}

async function check(files) {
  const left = [...files];
  const problems = [];
  const work = () =>
    new Promise((resolve, reject) => {
      const worker = new Worker(new URL(import.meta.url));
      const next = () => {
        const file = left.shift();
        if (file) return worker.postMessage(file);
        resolve(worker.terminate());
      };
      worker.on("error", reject).on("message", (problem) => {
        if (problem) problems.push(problem);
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
      parentPort.postMessage(null);
    } catch (error) {
      parentPort.postMessage(`${file}: ${error.message}`);
    }
  });
}

if (!isMainThread) compileOnRequest();
else {
  const given = process.argv.slice(2);
  const problems = await check(given.length ? given : filesToCheck());
  for (const problem of problems) console.error(`${problem}\n`);
  process.exit(problems.length ? 1 : 0);
}
