const { withEntitlementsPlist } = require("expo/config-plugins");

/** Lets the app draw its map on a car's display. */
module.exports = (config) =>
  withEntitlementsPlist(config, (entitlements) => {
    entitlements.modResults["com.apple.developer.carplay-maps"] = true;
    return entitlements;
  });
