// The router is CommonJS, so the bundler takes all that it names. In the browser, which must fetch it, it does without
// what this app never uses. Phones get all of it.
const { sep } = require("node:path");

const ROUTER = "/node_modules/expo-router/build/";

/** To use one of these in the browser, take it off the list. */
const LEFT_OUT = [
  "views/Sitemap.js",
  "layouts/stack-utils/toolbar/index.js",
  "react-navigation/elements/Button.js",
  "react-navigation/elements/Header/HeaderSearchBar.js",
  // The router has a container of its own, and takes its screens from files.
  "react-navigation/native/NavigationContainer.js",
  "react-navigation/native/createStaticNavigation.js",
  "react-navigation/core/StaticNavigation.js",
];

const inRouter = (file = "") => file.replaceAll(sep, "/").split(ROUTER)[1];
const standIn = (file) => ({ type: "sourceFile", filePath: require.resolve(file) });

exports.leanRouter = (context, name, platform) => {
  const found = context.resolveRequest(context, name, platform);
  if (platform !== "web" || !inRouter(context.originModulePath)) return found;
  if (name === "react-native-web/dist/index") return standIn("./routerNative.js");
  if (inRouter(found.filePath) === "utils/color.js") return standIn("./routerColor.js");
  return LEFT_OUT.includes(inRouter(found.filePath)) ? { type: "empty" } : found;
};
