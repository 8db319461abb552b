import {createEvents} from './createEvents';

type Id = number | string;

/** The events of the app and what each one carries. */
export interface AppEvents {
  'chat:titleUpdated': {chatId: Id; title: string};
  /** The chat was made for this question, and is left empty. */
  'chat:firstQuestionRefused': {chatId: Id};
  'chat:deletedElsewhere': {chatId: Id};
  /** The user has pressed what opens a chat, or begins one. */
  'chat:wanted': Record<string, never>;
  /** An answer has begun a prospect list in this chat. */
  'chat:chatCardAdded': {chatId: Id};
  /** Told with every piece of a report that is being written, or `isAsked` for by the user. */
  'chat:reportPreviewOpen': {
    chatId?: Id;
    mid?: Id;
    reportKey?: string;
    reportName?: string;
    isAsked?: true;
  };
  /** A list is complete, or `isAsked` for by the user. */
  'chat:chatCardSidebarOpen': {chatId?: Id; chatCardId?: Id; chatCardName?: string; isAsked?: true};
  'chat:companyBasicDetailOpen': {companyId: Id; title?: string};
  /** The panel beside a chat has come or gone. */
  'chat:sidePanelMoved': {isOpen: boolean};
  'customer:refreshCompanies': Record<string, never>;
  'customer:refreshCompanyBasic': {id: Id};
  /** Null clears the administrator's filter. */
  'customer:adminFiltersChanged': {specific_user_id: string} | {date: string} | null;
  credit_done: Record<string, never>;
  sendPrebuildPrompt: {prompt: string};
  'login:bindPhone': Record<string, never>;
  /** A call was refused that leaves the session alone. Whether the session still holds is to be found out. */
  'session:doubted': Record<string, never>;
  /** Somebody has signed in in another tab of the browser, and with it in this one. */
  'session:shared': Record<string, never>;
}

/** How the parts of the app tell one another what has happened. */
export const {
  emit: emitCrossPlatformEvent,
  on: onCrossPlatformEvent,
  useEvent: useCrossPlatformEvent,
} = createEvents<{[Name in keyof AppEvents]: [payload: AppEvents[Name]]}>();
