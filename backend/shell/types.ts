import type {ShellCalls, ShellEvents} from '../../src/device/desktopShell.ts';

export interface StandShellOptions {
  /** Offers `window.standShell`, and leaves it to the walk how an update goes. */
  isScripted?: boolean;
}

export interface StandShellControls {
  /** The channels that the app has called, oldest first. */
  readonly calls: (keyof ShellCalls)[];
  emit<Channel extends keyof ShellEvents>(channel: Channel, payload: ShellEvents[Channel]): void;
  /** Answers a channel in place of the stand-in. */
  answer<Channel extends keyof ShellCalls>(channel: Channel, reply: ShellCalls[Channel]): void;
}

declare global {
  interface Window {
    standShell: StandShellControls;
  }
}
