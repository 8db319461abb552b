import type {ProspectCompany, ProspectFilters, ProspectTag} from '@/api/prospects';
import type {ChatId, ComposerQuote} from '@/state/chat/types';

export type {CompanyChatLink, ProspectCompany, ProspectListQuery, ProspectTag} from '@/api/prospects';

export type CompanyListSortMode = 'priority_desc' | 'priority_asc' | 'discover_desc' | 'discover_asc';

/** The prospect list of a chat whose companies the scoped page shows. */
export interface SelectedChatCard {
  chatCardId: number;
  chatId: number;
  name: string;
}

/** Whose companies, or which day's, a platform administrator looks at. */
export type CustomerAdminFilter = {specific_user_id: string} | {date: string};

/** What a customer view asks of its host: a chat with these companies quoted and a text ready to send. */
export interface ChatComposerRequest {
  quotes: ComposerQuote[];
  /** An empty text empties the composer; absent leaves it alone. */
  presetMessage?: string;
  sendsPreset?: boolean;
  targetConversationId?: ChatId | null;
  forceNewChat?: boolean;
}

type ListUpdate<Row> = Row[] | ((current: Row[]) => Row[]);

/** The customer book. Its operations stay the same for the whole run and never throw. */
export interface CustomerContextValue {
  companies: ProspectCompany[];
  /** The session's first load is under way: no companies does not mean yet that there are none. */
  isOpeningBook: boolean;
  setCompanies(update: ListUpdate<ProspectCompany>): void;
  /** Gives the new list, or the unchanged one after a failure. */
  refreshCompanies(params?: ProspectFilters): Promise<ProspectCompany[]>;
  /** Reads one company and lays it over the list's record; null after a failure. */
  refreshSpecificCompany(companyId: number): Promise<ProspectCompany | null>;

  tags: ProspectTag[];
  setTags(update: ListUpdate<ProspectTag>): void;
  refreshTags(): Promise<ProspectTag[]>;

  batchAddTagsToCompanies(companyIds: number[], tagIds: number[]): Promise<boolean>;
  exportSelectedCompanies(companyIds: number[]): Promise<boolean>;
  markCompanyAsRead(companyId: number): Promise<boolean>;

  /** In the order of selection. */
  selectedCompanyIds: number[];
  selectedCount: number;
  clearSelectedCompanies(): void;
  toggleCompanySelected(companyId: number): void;
  /** Selects the given companies, or unselects them when all are selected. Without ids it means every company. */
  toggleSelectAll(companyIds?: number[]): void;
  isCompanySelected(companyId: number): boolean;
  allVisibleSelected: boolean;

  /** The company that the detail pages show. */
  selectedCompanyId: number | null;
  setSelectedCompanyId(companyId: number | null): void;
  selectedChatCard: SelectedChatCard | null;
  setSelectedChatCard(chatCard: SelectedChatCard | null): void;
  /** The chat that a detail page is limited to. */
  companyDetailChatId: number | null;
  setCompanyDetailChatId(chatId: number | null): void;
  openCompanyDetailFromChat(companyId: number, chatId: number): void;

  companyListSortMode: CompanyListSortMode;
  setCompanyListSortMode(mode: CompanyListSortMode): void;
}
