const { withAppDelegate } = require("expo/config-plugins");

const START = "    let delegate = ReactNativeDelegate()\n";
const MARK = "zv.keychain.fresh";
// A locked phone may hide the mark, in a start for a position in the background. Builds before this one wrote none, but
// Expo's file system had made the folder: an update must not sign anybody out or lose their private areas.
const LINES = `    if !UserDefaults.standard.bool(forKey: "${MARK}") && application.isProtectedDataAvailable {
      if !FileManager.default.fileExists(atPath: NSHomeDirectory() + "/Library/Application Support") {
        SecItemDelete([kSecClass as String: kSecClassGenericPassword] as CFDictionary)
      }
      UserDefaults.standard.set(true, forKey: "${MARK}")
    }

`;

/**
 * An iPhone's keychain outlasts the app: whoever installs it again, or gets the phone next, would still be signed in.
 * So the first start of an installation empties it, before any of the app's code runs.
 */
module.exports = (config) =>
  withAppDelegate(config, (delegate) => {
    const { contents } = delegate.modResults;
    if (!contents.includes(MARK)) {
      delegate.modResults.contents = contents
        .replace("import React\n", "import React\nimport Security\n")
        .replace(START, LINES + START);
    }
    return delegate;
  });
