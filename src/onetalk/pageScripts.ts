import * as bootstrap from './page/bootstrap';
import * as runtime from './page/runtime';
import {scriptText, type ModuleText} from './scriptText';
import {ONETALK_CONSTANTS, ONETALK_SITES} from './sites';

/** For the type checker the modules of `page/` are what they say. The build hands over their text instead. */
function scriptOf<Arguments extends unknown[]>(
  module: {start(...values: Arguments): void},
  ...values: Arguments
) {
  return scriptText(module as unknown as ModuleText, values[0]);
}

const mainPage = ONETALK_CONSTANTS.BASE_URL.replace('#/', '');

/** Forwards the page's console and reports whether the seller is signed in. Run after every load. */
export const ONETALK_BOOTSTRAP_SCRIPT = scriptOf(bootstrap, {...ONETALK_SITES, mainPage});

/** Answers the app's calls. Run after every load, behind the other. */
export const ONETALK_RUNTIME_SCRIPT = scriptOf(runtime);
