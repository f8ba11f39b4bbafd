// The router is CommonJS, so the bundler includes everything that it names. In the browser, where script size matters,
// the parts that this app doesn't use are left out. Phones keep all of it, except for the largest part on Android.
const { sep } = require("node:path");

const ROUTER = "/node_modules/expo-router/build/";

/**
 * Each file that is left out, and how to recognise a screen that needs it. To use one in the browser, remove it from
 * the list.
 */
const LEFT_OUT = {
  "views/Sitemap.js": /\bSitemap\b/,
  "layouts/stack-utils/toolbar/index.js": /Stack\.Toolbar/,
  "react-navigation/elements/Button.js": /\bButton\b[^;]*from "expo-router/,
  "react-navigation/elements/Header/HeaderSearchBar.js": /Stack\.SearchBar|headerSearchBarOptions/,
  // The router has its own container, and finds its screens by their files.
  "react-navigation/native/NavigationContainer.js": /\bNavigationContainer\b/,
  "react-navigation/native/createStaticNavigation.js": /createStaticNavigation/,
  "react-navigation/core/StaticNavigation.js": /ForStaticNavigation/,
};
const COLOR = "utils/color.js";

// Fails the build when an update of the router has moved one of these files: it would be included again without anybody
// noticing.
for (const file of [...Object.keys(LEFT_OUT), COLOR]) require.resolve(`expo-router/build/${file}`);

const inRouter = (file = "") => file.replaceAll(sep, "/").split(ROUTER)[1];
const standIn = (file) => ({ type: "sourceFile", filePath: require.resolve(file) });

/**
 * The packages behind Android's native tabs and toolbar: an icon font of 1 MB with its names, and a set of components.
 */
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
