import {sendToHost} from './channel';
import {globals, type ConsoleWriters} from './globals';
import {logOf, reasonOf} from './log';

const LEVELS = ['log', 'error', 'warn', 'info', 'debug'] as const;

/** Of a stack's lines: its heading, `sendLogToNative`, the writer, and then who wrote. */
const CALLER_LINE = 3;

function asText(value: unknown): string {
  const isRecord = typeof value === 'object' && value !== null;
  try {
    // Without a replacer Chromium takes a tenth of a second to notice a record that contains itself.
    return isRecord ? JSON.stringify(value, (_name, member: unknown) => member) : String(value);
  } catch {
    return isRecord ? '[Object]' : '[Error converting argument]';
  }
}

function sendLogToNative(level: keyof ConsoleWriters, values: unknown[], original: ConsoleWriters): void {
  try {
    sendToHost({
      type: 'CONSOLE_LOG',
      level,
      message: values.map(asText).join(' '),
      stack: new Error().stack?.split('\n')[CALLER_LINE]?.trim() ?? '',
      timestamp: new Date().toISOString(),
    });
  } catch (failure) {
    // Not through the console: a broken channel would report its own failure for ever.
    original.error.call(console, '[OneTalk][ConsoleInterceptor] sendLogToNative error:', reasonOf(failure));
  }
}

/** Hands each console line to the host as well. A second run wraps the page's own writers, not the first run's. */
export function forwardConsole(): void {
  const {log, error, warn, info, debug} = console;
  const original = globals.__oneTalkOriginalConsole ?? {log, error, warn, info, debug};
  globals.__oneTalkOriginalConsole = original;
  for (const level of LEVELS) {
    console[level] = (...values: unknown[]) => {
      sendLogToNative(level, values, original);
      original[level].apply(console, values);
    };
  }
  globals.__oneTalkConsoleInterceptorInstalled = true;
  logOf('ConsoleInterceptor').log('installed');
}
