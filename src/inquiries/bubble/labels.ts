import {twoDigits} from '@/core/time';

/** Of a picture, for screen readers. */
export const OPEN_PICTURE = 'Image, tap to view full size';

const isDigits = (text: string) => /^\d+$/.test(text);

/** Where the page tells no moment, the message carries the time as the page shows it. */
export function timeLabel(timestamp: string | number | null | undefined): string {
  const text = String(timestamp ?? '');
  const time = new Date(isDigits(text) ? Number(text) : NaN);
  if (Number.isNaN(time.getTime())) return text;
  const [month, day, hour, minute] = [
    time.getMonth() + 1,
    time.getDate(),
    time.getHours(),
    time.getMinutes(),
  ].map(twoDigits);
  return `${time.getFullYear()}/${month}/${day} ${hour}:${minute}`;
}

/** A size is either a number of bytes or the page's own text, with its unit. */
export const fileSizeLabel = (size: string): string => (isDigits(size) ? `${size} B` : size);
