// Lets Expo write the native Android project into a copy of the settings, with a push key and without, and reads it.
import assert from 'node:assert/strict';
import {execFile} from 'node:child_process';
import {cpSync, existsSync, mkdtempSync, readFileSync, rmSync, symlinkSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {promisify} from 'node:util';
import app from '../package.json' with {type: 'json'};
import {PUSH_PACKAGES} from '../plugins/pushServices.ts';

const ROOT = join(import.meta.dirname, '..');
const SETTINGS = [
  'package.json',
  'app.config.ts',
  'react-native.config.ts',
  'plugins',
  'index.ts',
  'tsconfig.json',
  'assets',
];
const OFFLINE = {
  CI: '1',
  EXPO_OFFLINE: '1',
  EXPO_NO_TELEMETRY: '1',
  EXPO_NO_GIT_STATUS: '1',
  FORCE_COLOR: '0',
};
const KEY = '0123456789abcdef01234567';

const NOT_ASKED_FOR = [
  'ACCESS_BACKGROUND_LOCATION',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'GET_TASKS',
  'READ_MEDIA_VISUAL_USER_SELECTED',
  'RECORD_AUDIO',
  'SYSTEM_ALERT_WINDOW',
];

interface Project {
  read(path: string): string;
  has(path: string): boolean;
  linkedPackages: string[];
}

async function withProject(pushKey: string, check: (project: Project) => void): Promise<void> {
  const copy = mkdtempSync(join(tmpdir(), 'android-'));
  const env = {...process.env, ...OFFLINE, EXPO_PUBLIC_JPUSH_APP_KEY: pushKey};
  const run = (command: string, args: string) =>
    promisify(execFile)(command, args.split(' '), {cwd: copy, env});
  try {
    for (const name of SETTINGS) cpSync(join(ROOT, name), join(copy, name), {recursive: true});
    symlinkSync(join(ROOT, 'node_modules'), join(copy, 'node_modules'));
    const {stdout, stderr} = await run('expo', 'prebuild --platform android --no-install');
    assert.doesNotMatch(stdout + stderr, /»|warn/i);
    const links = await run('expo-modules-autolinking', 'react-native-config --platform android --json');
    const place = (path: string) => join(copy, 'android/app', path);
    check({
      read: path => readFileSync(place(path), 'utf8'),
      has: path => existsSync(place(path)),
      linkedPackages: Object.keys(JSON.parse(links.stdout).dependencies),
    });
  } finally {
    rmSync(copy, {recursive: true, force: true});
  }
}

function checkRelease({read}: Project) {
  const manifest = read('src/main/AndroidManifest.xml');
  for (const name of NOT_ASKED_FOR) assert.match(manifest, new RegExp(`\\.${name}" tools:node="remove"`));
  assert.match(manifest, /REQUEST_INSTALL_PACKAGES"\/>/);
  assert.doesNotMatch(manifest, /usesCleartextTraffic="true"/);

  const gradle = read('build.gradle');
  const versionCode = app.version.replace(/\.(\d+)/g, (_part, digits: string) => digits.padStart(3, '0'));
  assert.match(gradle, new RegExp(`versionCode ${versionCode}\n`));
  assert.match(gradle, /release\.signingConfig = !releaseKeystore \? null/);
}

function checkPushServices({read, has, linkedPackages}: Project) {
  for (const name of PUSH_PACKAGES) assert.ok(linkedPackages.includes(name), `${name} is not linked`);
  assert.match(read('build.gradle'), new RegExp(`JPUSH_APPKEY: "${KEY}", JPUSH_CHANNEL: "default"`));
  for (const name of ['cn.jiguang', 'cn.com', 'com.cmic', 'com.unicom']) {
    assert.ok(read('proguard-rules.pro').includes(`-keep class ${name}.**`), `${name} is not kept`);
  }
  const carrierPage = readFileSync(join(ROOT, 'src/auth/carrierPage.ts'), 'utf8');
  for (const [, name] of carrierPage.matchAll(/Image\w*: '(\w+)'/g)) {
    assert.ok(has(`src/main/res/drawable/${name}.xml`), `The carrier's page lacks its picture ${name}`);
  }
}

await Promise.all([
  withProject('', project => {
    checkRelease(project);
    assert.deepEqual(
      project.linkedPackages.filter(name => PUSH_PACKAGES.includes(name)),
      [],
    );
    assert.doesNotMatch(project.read('build.gradle'), /JPUSH/);
  }),
  withProject(KEY, project => {
    checkRelease(project);
    checkPushServices(project);
  }),
]);
