import type {Breadcrumb, Event} from '@sentry/react-native';
import {getEnvVar} from '@/core/env';
import {isRecord} from '@/core/readers';
import {NO_ROUTER_WARNING} from '@/navigation/simpleNavigation';
import {setDrawingFailureHandler} from '@/ui/ScreenBoundary';

type ReportLevel = 'warning' | 'error';
type Reporter = typeof import('@sentry/react-native');

/** Marks the events that come from log lines rather than from failures. */
const CONSOLE_LOGGER = 'console-bridge';
const QUEUE_LIMIT = 50;

let reporter: Reporter | undefined;
let isReporting = false;
/** What was logged before the reporter had loaded. Undefined while reports are off. */
let waiting: [ReportLevel, string][] | undefined;

/** The part of an address after "#" can hold a session (see the hand-over link), so it never leaves the device. */
export const dropAddressFragments = (text: string): string =>
  text.replace(/([a-z][\w+.-]*:\/\/[^\s"'#]*|\/[\w/?=&.%-]*)#[^\s"']+/gi, '$1');

/** For plain JSON, which is all that the reporter sends. */
const dropFragmentsDeep = <T>(value: T): T =>
  JSON.parse(JSON.stringify(value), (_name, member: unknown) =>
    typeof member === 'string' ? dropAddressFragments(member) : member,
  ) as T;

/** The reporter's own bookkeeping is never sent, and a trace's refers to itself. */
function withoutFragments<Report extends Event>({sdkProcessingMetadata, ...report}: Report): Report {
  return {...dropFragmentsDeep(report), sdkProcessingMetadata} as Report;
}

/** What must not leave the device. */
export const REPORT_FILTERS = {
  // By itself the reporter would take every line of the log along, and those below a warning may name files and people.
  enableAutoConsoleLogs: false,
  beforeBreadcrumb: (crumb: Breadcrumb) => (crumb.category === 'console' ? null : dropFragmentsDeep(crumb)),
  beforeSend: withoutFragments,
  beforeSendTransaction: withoutFragments,
};

/** Switches crash reporting on, if this build has an address for it. The reporter itself loads beside the first screen. */
export async function startCrashReports(): Promise<void> {
  const address = getEnvVar('EXPO_PUBLIC_CRASH_REPORT_URL', '');
  if (!address) return;
  waiting = [];
  const loaded = await import('@sentry/react-native');
  loaded.init({
    dsn: address,
    sendDefaultPii: true,
    tracesSampleRate: 0.2,
    profilesSampleRate: 0.1,
    enableAutoSessionTracking: true,
    enableUserInteractionTracing: true,
    enableLogs: true,
    ...REPORT_FILTERS,
  });
  reporter = loaded;
  setDrawingFailureHandler(error => loaded.captureException(error));
  const early = waiting;
  waiting = undefined;
  early.forEach(([level, message]) => send(level, message));
}

function send(level: ReportLevel, message: string) {
  if (!reporter) {
    if (waiting && waiting.length < QUEUE_LIMIT) waiting.push([level, message]);
    return;
  }
  // The reporter logs warnings of its own; reporting those would go round for ever.
  if (isReporting) return;
  isReporting = true;
  try {
    reporter.captureEvent({message, level, logger: CONSOLE_LOGGER});
  } finally {
    isReporting = false;
  }
}

/** Of a record only these leave the device: the others may hold what a user wrote, or his session. */
const TELLING = ['name', 'code', 'status', 'message', 'description', 'key', 'originalError'];

/** As a text, a record would only say that it is one. */
function textOf(value: unknown): string {
  if (!isRecord(value) || value instanceof Error) return String(value);
  try {
    return JSON.stringify(value, TELLING);
  } catch {
    return String(value);
  }
}

/** One log line as a report shows it. */
export const reportText = (values: readonly unknown[]): string => values.map(textOf).join(' ');

/** From now on every warning and error in the log is also sent as a report; log and info lines stay on the device. */
export function reportWarningsAndErrors(): void {
  for (const [method, level] of [
    ['warn', 'warning'],
    ['error', 'error'],
  ] as const) {
    const write = console[method].bind(console);
    console[method] = (...values: unknown[]) => {
      write(...values);
      // Every move by web path says so on a phone, where nothing is wrong with it.
      if (values[0] === NO_ROUTER_WARNING) return;
      send(level, reportText(values));
    };
  }
}
