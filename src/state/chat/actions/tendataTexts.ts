import {groupDigits} from '@/core/groupDigits';
import type {TendataRecord} from '../types';
import {asText} from './looseValues';

export function formatTendataAmount(value: number | string | null | undefined): string {
  if (value === null || value === undefined) return '-';
  if (typeof value === 'number') return Number.isFinite(value) ? `$${groupDigits(value)}` : '-';
  const text = value.trim();
  if (text === '') return '-';
  const number = Number(text);
  return `$${Number.isFinite(number) ? groupDigits(number) : text}`;
}

/** One below the other: a description may hold commas of its own. */
export function formatTendataArrayField(list: string[] | null | undefined): string {
  return list?.length ? list.join('\n') : '-';
}

export function formatTendataDate(value: string | null | undefined): string {
  return asText(value).trim() || '-';
}

type TendataPlaces = Pick<
  TendataRecord,
  'placeOfOriginCn' | 'countryOfOrigin' | 'placeOfDestinationCn' | 'countryOfDestination'
>;

/** Where the trade partner sits: an importer is shown with the origin of the goods first. */
export function getTendataLocation(record: TendataPlaces, role: string): string {
  const origin = [record.placeOfOriginCn, record.countryOfOrigin];
  const destination = [record.placeOfDestinationCn, record.countryOfDestination];
  const places = role === 'importer' ? [...origin, ...destination] : [...destination, ...origin];
  return places.map(place => place?.trim()).find(place => place) ?? '-';
}
