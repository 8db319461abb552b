import {countryFlagMap, flagEmojiOf} from '@/ui/pictures/CountryFlag';
import {countryNameOf} from '../countryName';

interface PriorityGrade {
  label: string;
  color: 'BRAND_1' | 'YELLOW' | 'TEXT_3';
}

/** How well a company matches what the user sells. An ungraded company has no label. */
export function getPriorityGrade(priority: string | null | undefined): PriorityGrade | null {
  const grade = (priority ?? '').trim().toLowerCase();
  if (!grade) return null;
  if (grade === 'p1') return {label: '精准匹配', color: 'BRAND_1'};
  if (grade === 'p2') return {label: '中等匹配', color: 'YELLOW'};
  return {label: '潜在匹配', color: 'TEXT_3'};
}

/** The side of the trade on which a company stands. Words that nobody here knows stay as they are. */
export function getCompanyTypeLabel(type: string | null | undefined): string {
  const words = (type ?? '').toLowerCase();
  if (words.includes('import')) return '进口商';
  return words.includes('export') ? '出口商' : (type ?? '').trim();
}

interface CountryLabel {
  name: string;
  flagImage?: string;
  /** For a country without an image. */
  flagEmoji?: string;
}

/** A card's short form of a country; an unknown one shows its code. */
export function getCountryLabel(countryCode: string | null | undefined): CountryLabel {
  const code = (countryCode ?? '').trim().toLowerCase();
  if (code.length !== 2) return {name: code || '-'};
  const flagImage = countryFlagMap[code];
  const name = countryNameOf(code) ?? code;
  if (flagImage) return {name, flagImage};
  return /^[a-z]{2}$/.test(code) ? {name, flagEmoji: flagEmojiOf(code)} : {name};
}
