import {useEffect, useState} from 'react';
import {twoDigits} from '@/core/time';

const SECOND_MS = 1000;
const MINUTE_MS = 60_000;
const HOUR_MS = 3_600_000;

/** The milliseconds left until a moment, brought up to date each second. */
export function useRemainingTime(endMs: number): number {
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), SECOND_MS);
    return () => clearInterval(timer);
  }, []);
  return endMs - now;
}

/** Hours, minutes and seconds, each with at least two digits. The hours go on behind 24. */
export function toClockCells(remainingMs: number): string[] {
  const remaining = Math.max(0, remainingMs);
  return [remaining / HOUR_MS, (remaining % HOUR_MS) / MINUTE_MS, (remaining % MINUTE_MS) / SECOND_MS].map(
    value => twoDigits(Math.floor(value)),
  );
}
