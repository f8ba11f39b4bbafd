const { withEntitlementsPlist, withInfoPlist } = require("expo/config-plugins");

/** What iOS asks for before a chat message may notify with its sender's face. Showing it takes an extension as well. */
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
