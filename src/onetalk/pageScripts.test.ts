import {join} from 'node:path';
import {readModuleText} from '../../scripts/pageModules.cjs';
import {ONETALK_BOOTSTRAP_SCRIPT, ONETALK_RUNTIME_SCRIPT} from './pageScripts';
import {scriptText} from './scriptText';
import {ONETALK_SITES} from './sites';

it('carries the very scripts that the walks try in a browser, with the sites written in', () => {
  const tried = (entry: string, argument?: object) =>
    scriptText(readModuleText(join(__dirname, 'page', entry)), argument);
  const mainPage = `${ONETALK_SITES.inbox}/message/weblitePWA.htm`;

  expect(ONETALK_RUNTIME_SCRIPT).toBe(tried('runtime.ts'));
  expect(ONETALK_BOOTSTRAP_SCRIPT).toBe(tried('bootstrap.ts', {...ONETALK_SITES, mainPage}));
});
