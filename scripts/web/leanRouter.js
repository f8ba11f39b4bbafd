// The router is CommonJS, so the bundler takes all that it names. In the browser, which must fetch it, it does without
// what this app never uses. Phones get all of it, but for the heaviest part on Android.
const { sep } = require("node:path");

const ROUTER = "/node_modules/expo-router/build/";

/** Each file, and the words by which a screen would ask for it. To use one in the browser, take it off the list. */
const LEFT_OUT = {
  "views/Sitemap.js": /\bSitemap\b/,
  "layouts/stack-utils/toolbar/index.js": /Stack\.Toolbar/,
  "react-navigation/elements/Button.js": /\bButton\b[^;]*from "expo-router/,
  "react-navigation/elements/Header/HeaderSearchBar.js": /Stack\.SearchBar|headerSearchBarOptions/,
  // The router has a container of its own, and takes its screens from files.
  "react-navigation/native/NavigationContainer.js": /\bNavigationContainer\b/,
  "react-navigation/native/createStaticNavigation.js": /createStaticNavigation/,
  "react-navigation/core/StaticNavigation.js": /ForStaticNavigation/,
};
const COLOR = "utils/color.js";

// A router that has moved one of them stops the build: it would come back unseen.
for (const file of [...Object.keys(LEFT_OUT), COLOR]) require.resolve(`expo-router/build/${file}`);

const inRouter = (file = "") => file.replaceAll(sep, "/").split(ROUTER)[1];
const standIn = (file) => ({ type: "sourceFile", filePath: require.resolve(file) });

/** What Android's native tabs and toolbar are made of: a font of 1 MB with its names, and a kit of components. */
const ANDROIDS_OWN = /^(expo-symbols|@expo\/ui)(\/|$)/;

exports.LEFT_OUT = LEFT_OUT;

exports.leanRouter = (context, name, platform) => {
  if (platform === "android" && ANDROIDS_OWN.test(name) && inRouter(context.originModulePath)) return { type: "empty" };
  const found = context.resolveRequest(context, name, platform);
  if (platform !== "web" || !inRouter(context.originModulePath)) return found;
  if (name === "react-native-web/dist/index") return standIn("./routerNative.js");
  if (inRouter(found.filePath) === COLOR) return standIn("./routerColor.js");
  return inRouter(found.filePath) in LEFT_OUT ? { type: "empty" } : found;
};
