const { withMainApplication } = require("expo/config-plugins");

const START = "    loadReactNative(this)\n";
const MARK = "maxRequestsPerHost";
// Of the client's own dispatcher: in one beside it, React Native would find no request to abort.
const LINES = `    NetworkingModule.setCustomClientBuilder { it.build().dispatcher.${MARK} = 20 }
`;
const IMPORT = "import com.facebook.react.modules.network.NetworkingModule\n";

/** Android sends five requests at once to a host, which at the start keeps the first posts waiting. */
module.exports = (config) =>
  withMainApplication(config, (application) => {
    const { contents } = application.modResults;
    if (!contents.includes(MARK)) {
      application.modResults.contents = contents
        .replace("import com.facebook.react.defaults.", `${IMPORT}$&`)
        .replace(START, LINES + START);
    }
    return application;
  });
