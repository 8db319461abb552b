import {forwardConsole} from './ground/forwardConsole';
import {guarded} from './ground/guarded';
import {logOf} from './ground/log';
import type {Sites} from './ground/sites';
import {focusLoginForm} from './signIn/focusLoginForm';
import {startLoginCheck} from './signIn/loginCheck';

/** The first of the two scripts. It runs on whichever site the web view has come to. */
export function start(sites: Sites): void {
  guarded('ConsoleInterceptor', forwardConsole, 'install failed:');
  logOf('Bootstrap').log('init scraper, url:', location.href, 'title:', document.title);
  guarded('focusLoginForm', () => focusLoginForm(sites), 'init error:');
  guarded('startLoginCheck', () => startLoginCheck(sites));
}
