import {focusLoginForm} from './focusLoginForm';
import {forwardConsole} from './forwardConsole';
import {guarded} from './guarded';
import {logOf} from './log';
import {startLoginCheck} from './loginCheck';
import type {Sites} from './sites';

/** The first of the two scripts. It runs on whichever site the web view has come to. */
export function start(sites: Sites): void {
  guarded('ConsoleInterceptor', forwardConsole, 'install failed:');
  logOf('Bootstrap').log('init scraper, url:', location.href, 'title:', document.title);
  guarded('focusLoginForm', () => focusLoginForm(sites), 'init error:');
  guarded('startLoginCheck', () => startLoginCheck(sites));
}
