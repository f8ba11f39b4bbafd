const { withEntitlementsPlist, withInfoPlist } = require("expo/config-plugins");

/** Chat messages notify with the face of who wrote them. */
module.exports = (config) =>
  withInfoPlist(
    withEntitlementsPlist(config, (entitlements) => {
      entitlements.modResults["com.apple.developer.usernotifications.communication"] = true;
      return entitlements;
    }),
    (plist) => {
      const kinds = new Set([...(plist.modResults.NSUserActivityTypes ?? []), "INSendMessageIntent"]);
      plist.modResults.NSUserActivityTypes = [...kinds];
      return plist;
    },
  );
