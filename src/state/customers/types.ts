import type {ProspectCompany, ProspectFilters, ProspectTag} from '@/api/prospects';
import type {LoadPhase} from '@/core/loadPhase';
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
  isSelection?: boolean;
  presetMessage?: string;
  sendsPreset?: boolean;
  targetConversationId?: ChatId | null;
  forceNewChat?: boolean;
}

type ListUpdate<Row> = Row[] | ((current: Row[]) => Row[]);

/** The customer book. Its operations stay the same for the whole run and never throw. */
export interface CustomerContextValue {
  companies: ProspectCompany[];
  /** Of the whole book. While its pages come it is 'unread', whatever is there already. */
  companiesPhase: LoadPhase;
  /** The same for whoever says something about all companies: also 'unread' while they are compared with the server's. */
  wholeBookPhase: LoadPhase;
  /** How many the server counts in the whole book. */
  companiesTotal?: number;
  /** Of each prospect list that was asked for by itself. */
  chatCardPhases: Readonly<Record<number, LoadPhase>>;
  /** Of the companies that are not there though somebody asked for them. Once 'read', the server has none. */
  missingPhases: Readonly<Record<number, LoadPhase>>;
  setCompanies(update: ListUpdate<ProspectCompany>): void;
  /**
   * Compares the book with the server's, or the one prospect list that `params` name, and reads what has changed.
   * Gives the list as it is then.
   */
  refreshCompanies(params?: ProspectFilters): Promise<ProspectCompany[]>;
  /** Reads one company and lays it over the list's record; null after a failure. */
  refreshSpecificCompany(companyId: number): Promise<ProspectCompany | null>;

  tags: ProspectTag[];
  tagsPhase: LoadPhase;
  setTags(update: ListUpdate<ProspectTag>): void;
  refreshTags(): Promise<ProspectTag[]>;

  batchAddTagsToCompanies(companyIds: number[], tagIds: number[]): Promise<boolean>;
  /** `onProgress` hears which file is being fetched, and of how many. */
  exportSelectedCompanies(
    companyIds: number[],
    onProgress?: (file: number, files: number) => void,
  ): Promise<boolean>;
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
  /** Not limited to a chat. */
  setSelectedCompanyId(companyId: number | null): void;
  selectedChatCard: SelectedChatCard | null;
  setSelectedChatCard(chatCard: SelectedChatCard | null): void;
  /** The chat that a detail page is limited to. */
  companyDetailChatId: number | null;
  setCompanyDetailChatId(chatId: number | null): void;
  openCompanyDetailFromChat(companyId: number | null, chatId: number | null): void;

  companyListSortMode: CompanyListSortMode;
  setCompanyListSortMode(mode: CompanyListSortMode): void;
}
