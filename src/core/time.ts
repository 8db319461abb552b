const MINUTE_MS = 60_000;
const HOUR_MS = 3_600_000;
const DAY_MS = 86_400_000;
const WEEK_MS = 7 * DAY_MS;

const LONG_FRACTION = /^\d{4,}$/;
const ZONE = /^[+-]\d\d:?\d\d$/;

/** Marks a server time without a zone as UTC, which it is, and cuts a long fraction to milliseconds. */
export function normalizeUtcTimestamp(text: string): string {
  // Every label on the screen passes here at every redraw, so the patterns look at the text's end only.
  const point = text.lastIndexOf('.');
  const cut = point >= 0 && LONG_FRACTION.test(text.slice(point + 1)) ? text.slice(0, point + 4) : text;
  return hasZone(cut) ? cut : `${cut}Z`;
}

const hasZone = (text: string) =>
  text.endsWith('Z') || text.endsWith('z') || ZONE.test(text.slice(-6)) || ZONE.test(text.slice(-5));

// The one form that the language fixes, so that every engine reads it alike. They differ on "+0800", "z", long
// fractions and mail dates, and some take nearly any text for a date. So every other form is first turned into this.
const COMMON_FORM = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(?:\.\d{3})?(?:Z|[+-]\d\d:\d\d)?$/;

const DAY = /^(\d{4}-\d\d-\d\d)[Zz]?$/;
const ISO = /^(\d{4}-\d\d-\d\d)[Tt ](\d\d:\d\d)(:\d\d)?(?:[.,](\d+))?\s*([Zz]|[+-]\d\d:?\d\d)?$/;
const MAIL =
  /^(?:[a-z]{3},\s*)?(\d{1,2})\s+([a-z]{3})\s+(\d{4})\s+(\d\d:\d\d)(:\d\d)?\s*(Z|UTC?|GMT|[+-]\d{4})?(?:\s*\(.*\))?$/i;
const MONTHS = 'janfebmaraprmayjunjulaugsepoctnovdec';

/** Reads an ISO 8601 time or a mail date. A time without a zone is local. The date is invalid for any other text. */
export const readTime = (text: string): Date => new Date(COMMON_FORM.test(text) ? text : toCommonForm(text));

function toCommonForm(text: string): string {
  const day = DAY.exec(text)?.[1];
  if (day) return `${day}T00:00:00Z`;

  const iso = ISO.exec(text);
  if (iso) {
    const [, date, minute, second = ':00', fraction = '', zone] = iso;
    return `${date}T${minute}${second}.${fraction.slice(0, 3).padEnd(3, '0')}${commonZone(zone)}`;
  }

  const mail = MAIL.exec(text.trim());
  if (!mail) return '';
  const [, date = '', monthName = '', year, minute, second = ':00', zone] = mail;
  const month = String(MONTHS.indexOf(monthName.toLowerCase()) / 3 + 1).padStart(2, '0');
  return `${year}-${month}-${date.padStart(2, '0')}T${minute}${second}${commonZone(zone)}`;
}

function commonZone(zone: string | undefined): string {
  if (!zone) return '';
  return /^[+-]/.test(zone) ? `${zone.slice(0, 3)}:${zone.slice(-2)}` : 'Z';
}

/** Reads a server time; without a zone it is UTC. The date is invalid for a text that is no time. */
export const parseServerTime = (text: string): Date => readTime(normalizeUtcTimestamp(text));

const isValid = (date: Date) => !Number.isNaN(date.getTime());

/** For clocks and dates. */
export const twoDigits = (value: number): string => (value < 10 ? `0${value}` : String(value));

const fullDate = (date: Date, separator = '/') =>
  date.getFullYear() + separator + twoDigits(date.getMonth() + 1) + separator + twoDigits(date.getDate());
const clock = (date: Date) => `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
const clockWithSeconds = (date: Date) => `${clock(date)}:${twoDigits(date.getSeconds())}`;
const fullDateAndTime = (date: Date) => `${fullDate(date)} ${clockWithSeconds(date)}`;

const isSameDay = (a: Date, b: Date) =>
  a.getDate() === b.getDate() && a.getMonth() === b.getMonth() && a.getFullYear() === b.getFullYear();

function isDayBefore(date: Date, now: Date): boolean {
  return isSameDay(date, new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1));
}

const wholeDays = (elapsedMs: number) => `${Math.floor(elapsedMs / DAY_MS)}天前`;

type TimeValue = string | Date | null | undefined;

const toServerDate = (value: string | Date) => (typeof value === 'string' ? parseServerTime(value) : value);

/**
 * What all relative forms share: the label of the last hour. A time in the future counts as now, and what is no time is
 * shown as the server wrote it.
 */
function relative<Value extends string | Date>(
  value: Value | null | undefined,
  read: (value: Value) => Date,
  older: (date: Date, elapsedMs: number, now: Date) => string,
  now = new Date(),
): string {
  if (!value) return '';
  const date = read(value);
  if (!isValid(date)) return typeof value === 'string' ? value : '';
  const elapsedMs = now.getTime() - date.getTime();
  if (elapsedMs < MINUTE_MS) return '刚刚';
  return elapsedMs < HOUR_MS ? `${Math.floor(elapsedMs / MINUTE_MS)}分钟前` : older(date, elapsedMs, now);
}

/** For messages: minutes within the hour, then the full date and time. */
export const formatRelativeOrFullTimestamp = (value: TimeValue, now?: Date): string =>
  relative(value, toServerDate, fullDateAndTime, now);

/** For the lists of a chat's menu: up to seven days ago by count. */
export const formatDesktopRelativeTimestamp = (value: TimeValue): string =>
  relative(value, toServerDate, (date, elapsedMs, now) => {
    if (isSameDay(date, now)) return clockWithSeconds(date);
    if (elapsedMs < DAY_MS) return `昨天 ${clockWithSeconds(date)}`;
    return elapsedMs > WEEK_MS ? fullDate(date) : wholeDays(elapsedMs);
  });

/** For mails. Their dates carry a zone; one without is local. */
export const formatEmailTimestamp = (text: string | null | undefined): string =>
  relative(text, readTime, (date, elapsedMs, now) => {
    if (isSameDay(date, now)) return clock(date);
    if (isDayBefore(date, now)) return `昨天 ${clock(date)}`;
    return elapsedMs < WEEK_MS ? wholeDays(elapsedMs) : fullDate(date);
  });

/** For applications and approvals. A time without a zone is local. */
export function formatRFC2822Timestamp(text: string | null | undefined, now?: Date): string {
  const older = (date: Date, elapsedMs: number, present: Date) => {
    if (isSameDay(date, present)) return `今天 ${clockWithSeconds(date)}`;
    if (elapsedMs < DAY_MS) return `昨天 ${clockWithSeconds(date)}`;
    return elapsedMs > WEEK_MS ? fullDate(date) : fullDateAndTime(date);
  };
  return relative(text, readTime, older, now);
}

/** Such as "3-7 09:05", behind its year where that is another one. Nothing for what is no time. */
export function formatShortTimestamp(text: string | null | undefined): string | undefined {
  const date = parseServerTime(text ?? '');
  if (!isValid(date)) return undefined;
  const year = date.getFullYear();
  const moment = `${date.getMonth() + 1}-${date.getDate()} ${clock(date)}`;
  return year === new Date().getFullYear() ? moment : `${year}-${moment}`;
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
