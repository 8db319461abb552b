import {createEvents} from '@/core/createEvents';
import type {SessionDetail, SessionMeta, UnreadNews} from './protocol';

/** What the bridge, the inquiry screens and the sign-out tell one another. */
interface OneTalkEvents {
  /** The seller signs out of the inbox. */
  OneTalkLogout: [];
  /** The user signs out of the app, or another user takes over the device. */
  OvraLogout: [];
  OneTalkShowWebView: [];
  /** The inbox has signed the seller out by itself. */
  OneTalkSignInLost: [];
  OneTalkRefreshSessionList: [];
  OneTalkSyncSessionListStart: [];
  OneTalkSyncSessionListEnd: [];
  /** The inbox page has loaded, anew or for the first time. */
  OneTalkPageLoaded: [];
  /** The top of the page's list, in its order, and whether the list has grown behind its end. Without rows there are no buyers. */
  SESSION_LIST_CHANGED: [sessions: SessionMeta[], hasGrown?: boolean];
  /** What the page shows of the conversation that it has open. */
  CONVERSATION_CHANGED: [SessionDetail];
  /** The user has more to see in a conversation, or less, without news of its row. */
  MARK_CHANGED: [{cid: string; unreadCount: number}];
  /** Messages that the user has not been told of yet. */
  NEW_TM_UNREAD_MESSAGES: [UnreadNews];
}

export const oneTalkEventEmitter = createEvents<OneTalkEvents>();
export const {on: onOneTalkEvent, useEvent: useOneTalkEvent} = oneTalkEventEmitter;

export const triggerOneTalkLogoutEvent = () => oneTalkEventEmitter.emit('OneTalkLogout');
export const triggerOvraLogoutEvent = () => oneTalkEventEmitter.emit('OvraLogout');
export const triggerOneTalkShowWebViewEvent = () => oneTalkEventEmitter.emit('OneTalkShowWebView');
/** For code around the app. */
export const triggerOneTalkRefreshSessionListEvent = () =>
  oneTalkEventEmitter.emit('OneTalkRefreshSessionList');
export const triggerOneTalkSyncSessionListStartEvent = () =>
  oneTalkEventEmitter.emit('OneTalkSyncSessionListStart');
export const triggerOneTalkSyncSessionListEndEvent = () =>
  oneTalkEventEmitter.emit('OneTalkSyncSessionListEnd');
