import {isSameId} from '@/core/ids';
import {isPresent} from '@/core/readers';
import type {ThemeColors} from '@/ui/ColorThemeProvider';
import type {ProspectCompany, ProspectTag} from '@/state/customers/types';

export interface TagPillAppearance {
  backgroundColor: string;
  color: string;
}

type FallbackColors = Pick<ThemeColors, 'BG_3' | 'TEXT_1'>;
type Owned = {user_id?: string | null};

/** Only the server gives a tag a colour, so a coloured tag is not the user's own. */
export const isSystemTag = ({color}: Pick<ProspectTag, 'color'>): boolean => Boolean(color?.trim());

export function partitionTags(tags: readonly ProspectTag[]): {
  systemTags: ProspectTag[];
  customTags: ProspectTag[];
} {
  const systemTags: ProspectTag[] = [];
  const customTags: ProspectTag[] = [];
  for (const tag of tags) (isSystemTag(tag) ? systemTags : customTags).push(tag);
  return {systemTags, customTags};
}

// One for all comparisons, and only once names are compared: making it takes long on the phone's engine.
let collator: Intl.Collator | undefined;
const compareNames = (a: string, b: string) => (collator ??= new Intl.Collator('zh-Hans-CN')).compare(a, b);

const orderOf = ({sort_order}: ProspectTag) => sort_order ?? Number.MAX_SAFE_INTEGER;

const inOrder = (a: ProspectTag, b: ProspectTag) => orderOf(a) - orderOf(b) || compareNames(a.name, b.name);

/** System tags first; each group by its own order, then by name as Chinese readers expect it. */
export function sortTagsForDisplay(tags: readonly ProspectTag[]): ProspectTag[] {
  const {systemTags, customTags} = partitionTags(tags);
  return [...systemTags.sort(inOrder), ...customTags.sort(inOrder)];
}

/** Puts a new tag of the user's behind the others. */
export const nextCustomSortOrder = (tags: readonly ProspectTag[]): number =>
  Math.max(0, ...partitionTags(tags).customTags.map(({sort_order}) => sort_order ?? 0)) + 1;

/** Null for a text that is no hex colour. */
export function hexColorToRgba(text: string, alpha: number): string | null {
  const digits = text.trim().replace(/^#/, '');
  const whole = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
  const match = /^([\da-f]{6})(?:..)?$/i.exec(whole);
  if (!match?.[1]) return null;
  const value = Number.parseInt(match[1], 16);
  return `rgba(${value >> 16},${(value >> 8) & 255},${value & 255},${alpha})`;
}

export function getTagPillAppearance(
  {color}: Pick<ProspectTag, 'color'>,
  {BG_3, TEXT_1}: FallbackColors,
): TagPillAppearance {
  const stored = color?.trim() ?? '';
  const backgroundColor = hexColorToRgba(stored, 0.1);
  if (!backgroundColor) return {backgroundColor: BG_3, color: TEXT_1};
  return {backgroundColor, color: stored.startsWith('#') ? stored : `#${stored}`};
}

export const filterCompaniesByTagId = (
  companies: ProspectCompany[],
  tagId: number | null | undefined,
): ProspectCompany[] =>
  tagId === null || tagId === undefined
    ? companies
    : companies.filter(({tags}) => tags?.some(({id}) => id === tagId));

/** Ids come from several services, some as numbers. */
const isOwnedBy = ({user_id}: Owned, userId: string) => isPresent(user_id) && isSameId(user_id, userId);

export const filterCompaniesByUserId = (
  companies: ProspectCompany[],
  userId: string | null | undefined,
): ProspectCompany[] => (userId ? companies.filter(company => isOwnedBy(company, userId)) : companies);

export const filterTagsByUserId = (
  tags: ProspectTag[],
  userId: string | null | undefined,
  keepsOwnerless = false,
): ProspectTag[] =>
  userId ? tags.filter(tag => (tag.user_id ? isOwnedBy(tag, userId) : keepsOwnerless)) : tags;
