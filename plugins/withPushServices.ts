import {cpSync, readFileSync, writeFileSync} from 'node:fs';
import {join} from 'node:path';
import {withAppBuildGradle, withDangerousMod, type ConfigPlugin} from 'expo/config-plugins';
import {PUSH_KEY} from './pushServices.ts';
import {setSection} from './setSection.ts';

const SECTION = 'push services';

// Android reads the key from the manifest, whatever the app passes at the start.
const PLACEHOLDERS = `
android.defaultConfig.manifestPlaceholders += [JPUSH_APPKEY: "${PUSH_KEY}", JPUSH_CHANNEL: "default"]`;

// The services find their own classes and the carriers' by name, and bring no rules along.
const KEEP_RULES = ['cn.jiguang', 'cn.jpush', 'cn.com', 'com.cmic', 'com.unicom']
  .map(name => `-keep class ${name}.** { *; }\n-dontwarn ${name}.**`)
  .join('\n');

/** What notifications and one-tap sign-in need of the native project. Their packages bring no plugin. */
export const withPushServices: ConfigPlugin = config => {
  if (!PUSH_KEY) return config;

  const withKey = withAppBuildGradle(config, project => {
    if (!/^[\da-f]{24}$/i.test(PUSH_KEY))
      throw new Error('EXPO_PUBLIC_JPUSH_APP_KEY must be 24 hexadecimal digits.');
    project.modResults.contents = setSection(project.modResults.contents, '//', SECTION, PLACEHOLDERS);
    return project;
  });
  return withDangerousMod(withKey, [
    'android',
    project => {
      const {projectRoot, platformProjectRoot} = project.modRequest;
      const rules = join(platformProjectRoot, 'app/proguard-rules.pro');
      writeFileSync(rules, setSection(readFileSync(rules, 'utf8'), '#', SECTION, KEEP_RULES));

      const resources = join(platformProjectRoot, 'app/src/main/res');
      cpSync(join(projectRoot, 'plugins/drawables'), join(resources, 'drawable'), {recursive: true});
      cpSync(
        join(projectRoot, 'assets/app/notification_icon.png'),
        join(resources, 'drawable-xxxhdpi/jpush_notification_icon.png'),
      );
      return project;
    },
  ]);
};
