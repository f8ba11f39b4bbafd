const { getCacheKey, transform } = require("@expo/metro-config/babel-transformer");

/** Fails where the React compiler would skip a component or hook, which then runs without memoisation. */
module.exports = {
  getCacheKey,
  transform: ({ options, ...file }) =>
    transform({ ...file, options: { ...options, extendsBabelConfigPath: "scripts/strictCompiler.json" } }),
};
