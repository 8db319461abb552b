import {isConnected} from './standing';
import type {ChatStream} from './chatStream';

/** A browser gives a host six connections and Android's network library five. The rest of the app needs some. */
export const MOST_CONNECTIONS = 3;

const longestFirst = (a: ChatStream, b: ChatStream) => a.movedAt - b.movedAt;

const countConnections = (chats: ChatStream[]) => chats.filter(({standing}) => isConnected(standing)).length;

/** The streams that have to give up their connection: the oldest ones that nobody is looking at. */
export function findSurplus(chats: ChatStream[], isInView: (chat: ChatStream) => boolean): ChatStream[] {
  const surplus = Math.max(0, countConnections(chats) - MOST_CONNECTIONS);
  return chats
    .filter(chat => chat.standing === 'open' && !isInView(chat))
    .sort(longestFirst)
    .slice(0, surplus);
}

/** The parked streams, the next one first, and how many of them find a free place. */
export function findParked(chats: ChatStream[], isInView: (chat: ChatStream) => boolean) {
  const parked = chats
    .filter(({standing}) => standing === 'parked')
    .sort((a, b) => Number(isInView(b)) - Number(isInView(a)) || longestFirst(a, b));
  return {parked, free: Math.max(0, MOST_CONNECTIONS - countConnections(chats))};
}
