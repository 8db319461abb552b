import {isPresent} from '@/core/readers';

export const asText = (value: unknown) => (isPresent(value) ? String(value) : '');

export const asOptionalText = (value: unknown) => (isPresent(value) ? String(value) : undefined);

/** The finite number that a value reads as; an absent value is no number. */
export function asNumber(value: unknown): number | undefined {
  if (!isPresent(value) || value === '') return undefined;
  const number = Number(value);
  return Number.isFinite(number) ? number : undefined;
}

/** Leaves out the members without a value, so that stored entries hold only what is known. */
export function withoutAbsent<T extends object>(record: T): T {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as T;
}
