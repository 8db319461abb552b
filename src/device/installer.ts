import {File} from 'expo-file-system';
import {getRuntimeSystemName} from './system';

const GRANT_READ_PERMISSION = 1;
const REFUSAL_MS = 500;

export const CAN_INSTALL: boolean = getRuntimeSystemName() === 'android';

/** Brings up the system's installer for a downloaded package. It takes as an update only one by the app's own signer. */
export async function openInstaller(localAddress: string, _name: string): Promise<void> {
  const {startActivityAsync} = require('expo-intent-launcher') as typeof import('expo-intent-launcher');
  const installing = startActivityAsync('android.intent.action.VIEW', {
    // Since Android 7 a bare path may not leave the app.
    data: new File(localAddress).contentUri,
    type: 'application/vnd.android.package-archive',
    flags: GRANT_READ_PERMISSION,
  });
  // A refusal comes at once; any other answer only when the user comes back without having installed.
  await Promise.race([installing, new Promise(resolve => setTimeout(resolve, REFUSAL_MS))]);
}
