import type {CompanyChatLink} from '@/api/prospects';

export type LinkedFile = NonNullable<CompanyChatLink['files']>[number];

export const getCompanyChatLinkId = (link: CompanyChatLink): number | undefined =>
  link.chat_id ?? link.chat?.id;

/** A link whose chat is gone leads nowhere. */
export const filterValidCompanyChatLinks = (links: unknown): CompanyChatLink[] =>
  Array.isArray(links) ? links.filter((link: CompanyChatLink | null) => Boolean(link?.chat)) : [];

export const getCompanyChatFileDisplayName = (file: Pick<LinkedFile, 'id' | 'meta'>): string =>
  file.meta?.file_name?.trim() || `Report ${file.id}`;
