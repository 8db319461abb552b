import {continueWith, ensureBrowser, ensurePackages} from './setup.mjs';

ensurePackages();
continueWith('runChecks.ts', {CHROMIUM_PATH: ensureBrowser()});
