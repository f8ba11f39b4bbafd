const { withPodfile } = require("expo/config-plugins");

const MARK = "# Every dependency is built for the app's own target.";
const LINES = `    ${MARK}
    installer.pods_project.targets.each do |target|
      target.build_configurations.each do |configuration|
        configuration.build_settings['IPHONEOS_DEPLOYMENT_TARGET'] = podfile_properties['ios.deploymentTarget'] || '16.4'
      end
    end
`;

/** Older targets of single dependencies fill the build with warnings, and fail it on new tools. */
module.exports = (config) =>
  withPodfile(config, (podfile) => {
    const { contents } = podfile.modResults;
    if (!contents.includes(MARK)) {
      podfile.modResults.contents = contents.replace(/(post_install do \|installer\|\n)/, `$1${LINES}`);
    }
    return podfile;
  });
