import {withAppBuildGradle, type ConfigPlugin} from 'expo/config-plugins';
import {setSection} from './setSection.ts';

// Gradle reads the environment as it builds, so no password is written into the project.
const SIGNING = `
def releaseKeystore = System.getenv("ANDROID_KEYSTORE_FILE")
android.buildTypes.release.signingConfig = !releaseKeystore ? null : android.signingConfigs.create("release") {
    storeFile = file(releaseKeystore)
    storePassword = System.getenv("ANDROID_KEYSTORE_PASSWORD")
    keyAlias = System.getenv("ANDROID_KEY_ALIAS")
    keyPassword = System.getenv("ANDROID_KEY_PASSWORD")
}`;

/**
 * Signs a release with the publisher's key, or not at all. The template's own key is public, and Android
 * installs as an update whatever is signed like the app.
 */
export const withReleaseKey: ConfigPlugin = config =>
  withAppBuildGradle(config, project => {
    project.modResults.contents = setSection(project.modResults.contents, '//', 'release key', SIGNING);
    return project;
  });
