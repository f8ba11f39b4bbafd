import { readdirSync, readFileSync } from "node:fs";

const { LEFT_OUT }: { LEFT_OUT: Record<string, RegExp> } = require("./leanRouter");

const ROUTER = "node_modules/expo-router/build";

test("the browser's router has all parts of React Native that it uses", () => {
  const offered = readFileSync("scripts/web/routerNative.js", "utf8").match(/\w+/g);
  const inBrowsers = readFileSync("node_modules/react-native-web/dist/index.js", "utf8");
  const taken = readdirSync(ROUTER, { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".js"))
    .flatMap((file) => readFileSync(`${ROUTER}/${file}`, "utf8").match(/(?<=react_native(?:_web)?_\d\.)\w+/g) ?? [])
    .filter((name) => inBrowsers.includes(` as ${name} `));

  expect(taken).toContain("View");
  expect(taken.filter((name) => !offered?.includes(name))).toEqual([]);
});

test("no screen uses a part of the router that is left out in the browser or on Android", () => {
  const asking = readdirSync("src", { recursive: true, encoding: "utf8" })
    .filter((file) => /\.tsx?$/.test(file))
    .flatMap((file) => {
      const source = readFileSync(`src/${file}`, "utf8");
      return Object.entries({ ...LEFT_OUT, "Android's native tabs": /native-tabs/ }).flatMap(([lacked, words]) =>
        words.test(source) ? `${file}: ${lacked}` : [],
      );
    });

  expect(asking).toEqual([]);
});
