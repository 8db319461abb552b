import {continueWith, ensurePackages} from './setup.mjs';

ensurePackages();
continueWith('serveApp.ts');
