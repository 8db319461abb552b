// Builds the app for a phone on the cable or an emulator, and starts it against the local backend.
import {spawn} from 'node:child_process';
import {join} from 'node:path';
import {startBackend} from '../backend/server.ts';

const BACKEND_PORT = 5002;
const sdk = process.env.ANDROID_HOME;

await startBackend({port: BACKEND_PORT}).catch((error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error;
  console.log(`Port ${BACKEND_PORT} is taken: using the backend that runs there.`);
});

// On a phone "localhost" is the phone itself. An emulator may only be started by the build below.
const port = `tcp:${BACKEND_PORT}`;
const tunnel = spawn(
  sdk ? join(sdk, 'platform-tools/adb') : 'adb',
  ['wait-for-device', 'reverse', port, port],
  {
    stdio: 'inherit',
  },
);
tunnel.on('error', () => {
  console.error('The Android SDK is missing. Install it, and name its folder in ANDROID_HOME.');
  process.exit(1);
});

tunnel.on('spawn', () => {
  const build = spawn('expo', ['run:android', ...process.argv.slice(2)], {
    env: {EXPO_PUBLIC_APP_ENV: 'local', ...process.env},
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  build.on('exit', code => {
    tunnel.kill();
    process.exit(code ?? 1);
  });
});
