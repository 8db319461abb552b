export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** "2026-01-05T08:30:00.123000": UTC without a zone. */
export function serverTime(ms: number = Date.now()): string {
  return new Date(ms).toISOString().replace('Z', '000');
}

/** Reads what `serverTime` wrote. */
export function readServerTime(text: string): number {
  return Date.parse(`${text.slice(0, 23)}Z`);
}

const CHINA = 8 * HOUR;

/** The Chinese calendar day of a server time: "2026-01-05". */
export function chinaDay(text: string): string {
  return new Date(readServerTime(text) + CHINA).toISOString().slice(0, 10);
}

/** The last moment of the present day in China. */
export function endOfChinaDay(): string {
  const dayStart = Math.floor((Date.now() + CHINA) / DAY) * DAY - CHINA;
  return serverTime(dayStart + DAY - 1000);
}

export function daysAgo(days: number): string {
  return serverTime(Date.now() - days * DAY);
}
