import {continueWith, ensureBrowser, ensurePackages} from './setup.mjs';

ensurePackages();
continueWith('../bench/run.ts', {CHROMIUM_PATH: ensureBrowser()});
