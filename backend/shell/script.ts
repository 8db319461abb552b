import {join} from 'node:path';
import {readModuleText} from '../../scripts/pageModules.cjs';
import {scriptText} from '../../src/onetalk/scriptText.ts';
import type {StandShellOptions} from './types.ts';

/** Run before the app's own script, this makes a browser's tab a stand-in for the desktop shell. */
export const shellScript = (options: StandShellOptions = {}): string =>
  scriptText(readModuleText(join(import.meta.dirname, 'page/shell.ts')), options);
