import {isPresent} from '@/core/readers';
import {parseServerTime, readTime, twoDigits} from '@/core/time';

/** Whether a member of the record says anything; 0 does not. */
export const isSet = (value: unknown): boolean => isPresent(value) && value !== '' && value !== 0;

// Written by hand: engines differ on the Chinese form.
const dayOf = (date: Date) => `${date.getFullYear()}/${date.getMonth() + 1}/${date.getDate()}`;
const clockOf = (date: Date) =>
  [date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits).join(':');

const DAY_ALONE = /^\d{4}-\d\d-\d\d$/;

/** What is no date is shown as it came. A day without a time is the same day everywhere. */
function format(text: string, write: (date: Date) => string): string {
  const date = DAY_ALONE.test(text) ? readTime(`${text}T00:00:00`) : parseServerTime(text);
  return Number.isNaN(date.getTime()) ? text : write(date);
}

/** Such as "2024/5/1". */
export const formatDay = (text: string): string => format(text, dayOf);

/** Such as "2024/5/1 08:30:00". */
export const formatDayAndTime = (text: string): string =>
  format(text, date => `${dayOf(date)} ${clockOf(date)}`);
