const MINUTE_MS = 60_000;
const HOUR_MS = 3_600_000;
const DAY_MS = 86_400_000;
const WEEK_MS = 7 * DAY_MS;

const LONG_FRACTION_AT_END = /(\.\d{3})\d+$/;
const ZONE_AT_END = /(?:[Zz]|[+-]\d{2}:?\d{2})$/;

/** Marks a server time without a zone as UTC, which it is, and cuts a long fraction to milliseconds. */
export function normalizeUtcTimestamp(text: string): string {
  const cut = text.replace(LONG_FRACTION_AT_END, '$1');
  return ZONE_AT_END.test(cut) ? cut : `${cut}Z`;
}

// Engines differ on "+0800", "z" and long fractions, and some take nearly any text for a date.
const ISO =
  /^(\d{4})-(\d{2})-(\d{2})(?:[Tt ](\d{2}):(\d{2})(?::(\d{2})(?:[.,](\d+))?)?)?\s*([Zz]|[+-]\d{2}:?\d{2})?$/;
const MAIL =
  /^(?:[A-Za-z]{3},\s*)?(\d{1,2})\s+([A-Za-z]{3})\s+(\d{4})\s+(\d{2}):(\d{2})(?::(\d{2}))?\s*(Z|UTC?|GMT|[+-]\d{4})?(?:\s*\(.*\))?$/;
const MONTHS = 'janfebmaraprmayjunjulaugsepoctnovdec';

/** Reads an ISO 8601 time or a mail date. A time without a zone is local. The date is invalid for any other text. */
function readTime(text: string): Date {
  const iso = ISO.exec(text);
  if (iso) {
    const [, year, month, day, hour, minute, second, fraction = '', zone] = iso;
    const ms = fraction ? Number(fraction.slice(0, 3).padEnd(3, '0')) : 0;
    // A day without a time is a UTC day, as everywhere in the language.
    return instant(zone ?? (hour ? undefined : 'Z'), year, Number(month) - 1, day, hour, minute, second, ms);
  }
  const mail = MAIL.exec(text.trim());
  if (mail) {
    const [, day, month = '', year, hour, minute, second, zone] = mail;
    return instant(zone, year, MONTHS.indexOf(month.toLowerCase()) / 3, day, hour, minute, second, 0);
  }
  return new Date(NaN);
}

type Digits = string | undefined;

function instant(
  zone: string | undefined,
  year: Digits,
  month: number,
  day: Digits,
  hour: Digits = '0',
  minute: Digits = '0',
  second: Digits = '0',
  ms: number,
): Date {
  const isPossible =
    Number.isInteger(month) &&
    month >= 0 &&
    month < 12 &&
    Number(day) >= 1 &&
    Number(day) <= 31 &&
    Number(hour) <= 24 &&
    Number(minute) < 60 &&
    Number(second) <= 60;
  if (!isPossible) return new Date(NaN);
  const fields = [
    Number(year),
    month,
    Number(day),
    Number(hour),
    Number(minute),
    Number(second),
    ms,
  ] as const;
  if (!zone) return new Date(...fields);
  return new Date(Date.UTC(...fields) - zoneOffsetMs(zone));
}

function zoneOffsetMs(zone: string): number {
  const offset = /^([+-])(\d{2}):?(\d{2})$/.exec(zone);
  if (!offset) return 0;
  const size = Number(offset[2]) * HOUR_MS + Number(offset[3]) * MINUTE_MS;
  return offset[1] === '-' ? -size : size;
}

/** Reads a server time; without a zone it is UTC. The date is invalid for a text that is no time. */
export const parseServerTime = (text: string): Date => readTime(normalizeUtcTimestamp(text));

const isValid = (date: Date) => !Number.isNaN(date.getTime());
const twoDigits = (value: number) => (value < 10 ? `0${value}` : String(value));

const fullDate = (date: Date, separator = '/') =>
  [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join(separator);
const clock = (date: Date) => `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
const clockWithSeconds = (date: Date) => `${clock(date)}:${twoDigits(date.getSeconds())}`;
const fullDateAndTime = (date: Date) => `${fullDate(date)} ${clockWithSeconds(date)}`;

const isSameDay = (a: Date, b: Date) =>
  a.getDate() === b.getDate() && a.getMonth() === b.getMonth() && a.getFullYear() === b.getFullYear();

function isDayBefore(date: Date, now: Date): boolean {
  return isSameDay(date, new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1));
}

/** The label of the last hour, which all relative forms share. A time in the future counts as now. */
function withinTheHour(elapsedMs: number): string | undefined {
  if (elapsedMs < MINUTE_MS) return '刚刚';
  if (elapsedMs < HOUR_MS) return `${Math.floor(elapsedMs / MINUTE_MS)}分钟前`;
  return undefined;
}

const wholeDays = (elapsedMs: number) => `${Math.floor(elapsedMs / DAY_MS)}天前`;

type TimeValue = string | Date | null | undefined;

const toServerDate = (value: string | Date) => (typeof value === 'string' ? parseServerTime(value) : value);

// What is no time is shown as the server wrote it.
const asWritten = (value: string | Date) => (typeof value === 'string' ? value : '');

/** For messages: minutes within the hour, then the full date and time. */
export function formatRelativeOrFullTimestamp(value: TimeValue, now: Date = new Date()): string {
  if (!value) return '';
  const date = toServerDate(value);
  if (!isValid(date)) return asWritten(value);
  return withinTheHour(now.getTime() - date.getTime()) ?? fullDateAndTime(date);
}

/** For the lists of a chat's menu: up to seven days ago by count. */
export function formatDesktopRelativeTimestamp(value: TimeValue): string {
  if (!value) return '';
  const date = toServerDate(value);
  if (!isValid(date)) return asWritten(value);
  const now = new Date();
  const elapsedMs = now.getTime() - date.getTime();
  const recent = withinTheHour(elapsedMs);
  if (recent) return recent;
  if (isSameDay(date, now)) return clockWithSeconds(date);
  if (elapsedMs < DAY_MS) return `昨天 ${clockWithSeconds(date)}`;
  return elapsedMs > WEEK_MS ? fullDate(date) : wholeDays(elapsedMs);
}

/** For mails. Their dates carry a zone; one without is local. */
export function formatEmailTimestamp(text: string | null | undefined): string {
  if (!text) return '';
  const date = readTime(text);
  if (!isValid(date)) return text;
  const now = new Date();
  const elapsedMs = now.getTime() - date.getTime();
  const recent = withinTheHour(elapsedMs);
  if (recent) return recent;
  if (isSameDay(date, now)) return clock(date);
  if (isDayBefore(date, now)) return `昨天 ${clock(date)}`;
  return elapsedMs < WEEK_MS ? wholeDays(elapsedMs) : fullDate(date);
}

/** For applications and approvals. A time without a zone is local. */
export function formatRFC2822Timestamp(text: string | null | undefined, now: Date = new Date()): string {
  if (!text) return '';
  const date = readTime(text);
  if (!isValid(date)) return text;
  const elapsedMs = now.getTime() - date.getTime();
  const recent = withinTheHour(elapsedMs);
  if (recent) return recent;
  if (isSameDay(date, now)) return `今天 ${clockWithSeconds(date)}`;
  if (elapsedMs < DAY_MS) return `昨天 ${clockWithSeconds(date)}`;
  return elapsedMs > WEEK_MS ? fullDate(date) : fullDateAndTime(date);
}

/** Today in the device's time zone, such as "2024-05-01". */
export const getCurrentDate = (): string => fullDate(new Date(), '-');

/** Writes a server time by a pattern: "mm" is the month and "MM" the minute. */
export function formatUtcToLocal(text: string | null | undefined, pattern = 'yyyy-mm-dd hh:MM'): string {
  if (!text) return '';
  const date = parseServerTime(text);
  if (!isValid(date)) return text;
  return pattern
    .replace('yyyy', String(date.getFullYear()))
    .replace('mm', twoDigits(date.getMonth() + 1))
    .replace('dd', twoDigits(date.getDate()))
    .replace('hh', twoDigits(date.getHours()))
    .replace('MM', twoDigits(date.getMinutes()))
    .replace('ss', twoDigits(date.getSeconds()));
}
