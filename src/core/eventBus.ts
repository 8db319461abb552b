import {useEffect, useEffectEvent} from 'react';

type Id = number | string;

/** The events of the app and what each one carries. */
export interface AppEvents {
  'chat:titleUpdated': {chatId: Id; title: string};
  /** The chat was made for this question, and is left empty. */
  'chat:firstQuestionRefused': {chatId: Id};
  'chat:deletedElsewhere': {chatId: Id};
  /** An answer has begun a prospect list in this chat. */
  'chat:chatCardAdded': {chatId: Id};
  'chat:reportPreviewOpen': {chatId?: Id; mid?: Id; reportKey?: string; reportName?: string};
  'chat:chatCardSidebarOpen': {chatId?: Id; chatCardId?: Id; chatCardName?: string};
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

type AppEventName = keyof AppEvents;
type AppEventHandler<Name extends AppEventName> = (payload: AppEvents[Name]) => void;

// A list is replaced, never changed: an event under way keeps the handlers that it began with.
const handlersByName = new Map<AppEventName, readonly AppEventHandler<never>[]>();

/** Tells everyone who listens at this moment. Nothing is kept for those who come later. */
export function emitCrossPlatformEvent<Name extends AppEventName>(
  name: Name,
  payload: AppEvents[Name],
): void {
  for (const handler of handlersByName.get(name) ?? []) {
    try {
      (handler as AppEventHandler<Name>)(payload);
    } catch (failure) {
      // One listener's fault is neither the raiser's nor the others'.
      console.error(`[events] A handler of "${name}" failed:`, failure);
    }
  }
}

/** Listens until the returned function is called. Components use the hook below. */
export function onCrossPlatformEvent<Name extends AppEventName>(
  name: Name,
  handler: AppEventHandler<Name>,
): () => void {
  // Wrapped, so that one function subscribed twice is two subscriptions.
  const subscription: AppEventHandler<Name> = payload => handler(payload);
  handlersByName.set(name, [...(handlersByName.get(name) ?? []), subscription]);
  return () => {
    const others = handlersByName.get(name)?.filter(other => other !== subscription);
    handlersByName.set(name, others ?? []);
  };
}

/** Listens while the component is mounted. The handler sees what the component has drawn last. */
export function useCrossPlatformEvent<Name extends AppEventName>(
  name: Name,
  handler: AppEventHandler<Name>,
): void {
  const handle = useEffectEvent(handler);
  useEffect(() => onCrossPlatformEvent(name, handle), [name]);
}
