import { readdirSync, readFileSync } from "node:fs";

const ROUTER = "node_modules/expo-router/build";

test("the browser's router finds all that it takes from React Native", () => {
  const offered = readFileSync("scripts/web/routerNative.js", "utf8").match(/\w+/g);
  const inBrowsers = readFileSync("node_modules/react-native-web/dist/index.js", "utf8");
  const taken = readdirSync(ROUTER, { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".js"))
    .flatMap((file) => readFileSync(`${ROUTER}/${file}`, "utf8").match(/(?<=react_native(?:_web)?_\d\.)\w+/g) ?? [])
    .filter((name) => inBrowsers.includes(` as ${name} `));

  expect(taken).toContain("View");
  expect(taken.filter((name) => !offered?.includes(name))).toEqual([]);
});
