import {parseServerTime} from './time';

let aheadMs = 0;

/** Takes a time of which the server has spoken this very moment. The device's own clock may be minutes off. */
export function noteServerTime(text: string | undefined): void {
  const time = text ? parseServerTime(text).getTime() : NaN;
  if (!Number.isNaN(time)) aheadMs = Date.now() - time;
}

/** The present moment by the server's clock, to be compared with its records. */
export const serverNow = (): number => Date.now() - aheadMs;
