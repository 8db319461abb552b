// Installs what is missing, then runs a TypeScript file of this folder: node scripts/run.mjs serveApp.ts
import {continueWith, ensurePackages} from './setup.mjs';

ensurePackages();
continueWith(...process.argv.slice(2));
