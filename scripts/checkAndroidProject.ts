// Lets Expo write the native Android project into a copy of the settings, and looks that it is whole.
import {spawnSync} from 'node:child_process';
import {cpSync, existsSync, mkdtempSync, rmSync, symlinkSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {join} from 'node:path';

const ROOT = join(import.meta.dirname, '..');
const copy = mkdtempSync(join(tmpdir(), 'android-'));
try {
  for (const name of ['package.json', 'app.config.ts', 'index.ts', 'tsconfig.json', 'assets']) {
    cpSync(join(ROOT, name), join(copy, name), {recursive: true});
  }
  symlinkSync(join(ROOT, 'node_modules'), join(copy, 'node_modules'));
  const result = spawnSync('expo', ['prebuild', '--platform', 'android', '--no-install'], {
    cwd: copy,
    env: {...process.env, CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', EXPO_NO_GIT_STATUS: '1'},
    encoding: 'utf8',
  });
  const wanted = ['android/app/src/main/AndroidManifest.xml', 'android/app/build.gradle', 'android/gradlew'];
  const missing = wanted.filter(path => !existsSync(join(copy, path)));
  if (result.status !== 0 || missing.length > 0) {
    console.error(result.stdout + result.stderr, missing.length ? `Missing: ${missing.join(', ')}` : '');
    process.exitCode = 1;
  }
} finally {
  rmSync(copy, {recursive: true, force: true});
}
