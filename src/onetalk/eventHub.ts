import {useEffect, useEffectEvent} from 'react';
import type {SessionMeta, UnreadNews} from './protocol';

/** What the bridge, the inquiry screens and the sign-out tell one another. */
interface OneTalkEvents {
  /** The seller signs out of the inbox. */
  OneTalkLogout: [];
  /** The user signs out of the app, or another user takes over the device. */
  OvraLogout: [];
  OneTalkShowWebView: [];
  OneTalkRefreshSessionList: [];
  OneTalkSyncSessionListStart: [];
  OneTalkSyncSessionListEnd: [];
  /** The inbox page has loaded, anew or for the first time. */
  OneTalkPageLoaded: [];
  /** The top of the page's list, in its order. Without rows there are no buyers. */
  SESSION_LIST_CHANGED: [SessionMeta[]];
  /** Messages that the user has not been told of yet. */
  NEW_TM_UNREAD_MESSAGES: [UnreadNews];
}

type OneTalkEventName = keyof OneTalkEvents;
type OneTalkListener<Name extends OneTalkEventName> = (...data: OneTalkEvents[Name]) => void;

// A list is replaced, never changed: an event under way keeps the listeners that it began with.
const listeners = new Map<OneTalkEventName, readonly unknown[]>();

export const oneTalkEventEmitter = {
  on<Name extends OneTalkEventName>(name: Name, listener: OneTalkListener<Name>): void {
    listeners.set(name, [...(listeners.get(name) ?? []), listener]);
  },
  off<Name extends OneTalkEventName>(name: Name, listener: OneTalkListener<Name>): void {
    listeners.set(name, listeners.get(name)?.filter(other => other !== listener) ?? []);
  },
  emit<Name extends OneTalkEventName>(name: Name, ...data: OneTalkEvents[Name]): void {
    for (const listener of listeners.get(name) ?? []) {
      try {
        (listener as OneTalkListener<Name>)(...data);
      } catch (failure) {
        console.error(`[OneTalk] A listener of "${name}" failed:`, failure);
      }
    }
  },
};

/** Listens until the returned function is called. */
export function onOneTalkEvent<Name extends OneTalkEventName>(
  name: Name,
  listener: OneTalkListener<Name>,
): () => void {
  oneTalkEventEmitter.on(name, listener);
  return () => oneTalkEventEmitter.off(name, listener);
}

/** Listens while the component is mounted, always with its latest listener. */
export function useOneTalkEvent<Name extends OneTalkEventName>(
  name: Name,
  listener: OneTalkListener<Name>,
): void {
  const hear = useEffectEvent(listener);
  useEffect(() => onOneTalkEvent(name, (...data) => hear(...data)), [name]);
}

export const triggerOneTalkLogoutEvent = () => oneTalkEventEmitter.emit('OneTalkLogout');
export const triggerOvraLogoutEvent = () => oneTalkEventEmitter.emit('OvraLogout');
export const triggerOneTalkShowWebViewEvent = () => oneTalkEventEmitter.emit('OneTalkShowWebView');
export const triggerOneTalkRefreshSessionListEvent = () =>
  oneTalkEventEmitter.emit('OneTalkRefreshSessionList');
export const triggerOneTalkSyncSessionListStartEvent = () =>
  oneTalkEventEmitter.emit('OneTalkSyncSessionListStart');
export const triggerOneTalkSyncSessionListEndEvent = () =>
  oneTalkEventEmitter.emit('OneTalkSyncSessionListEnd');
