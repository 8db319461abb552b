import {extractChatSessionInfo} from './conversation';
import {post} from './ground/channel';
import {globals} from './ground/globals';
import {guarded} from './ground/guarded';
import {memory} from './ground/memory';
import {lookAtList} from './list/watchList';
import {isChatBehind, openVisit} from './opening';

const LOOK_EVERY_MS = 500;
const ANY_CHANGE = {attributes: true, characterData: true, childList: true, subtree: true};

/** So long the watch rests for each message that it has read: a long conversation takes its time, at the host too. */
const REST_MS = 3;

/** The conversation is read only after the page has drawn something. */
let isRedrawn = true;

/** Tells the host of the open conversation and its buyer whenever they have changed: the app shows what the page shows. */
function lookAtConversation(): void {
  if (!isRedrawn && memory.toldConversation !== undefined) return;
  const opening = openVisit();
  if (!opening || performance.now() < (opening.restsUntil ?? 0) || isChatBehind(opening)) return;
  isRedrawn = false;
  const session = extractChatSessionInfo(opening);
  const {cid, messages, shown, isComing, hasReachedTop, customerCardInfo, customerActivity} = session;
  opening.restsUntil = performance.now() + REST_MS * messages.length;
  // It can turn out that nothing comes, and the page draws nothing for that.
  if (isComing) isRedrawn = true;
  const told = [cid, messages, shown, isComing, hasReachedTop, customerCardInfo, customerActivity];
  const text = JSON.stringify(told);
  if (text === memory.toldConversation) return;
  memory.toldConversation = text;
  post({type: 'EVENT', name: 'CONVERSATION_CHANGED', data: {session}});
}

/** The page keeps this beat itself: the app's own timers stop while it is in the background. */
export function watchPage(): void {
  clearInterval(globals.__pageWatchInterval);
  // The host of an earlier watch may be another one.
  memory.toldList = undefined;
  memory.toldConversation = undefined;
  new MutationObserver(() => void (isRedrawn = true)).observe(document, ANY_CHANGE);
  const look = () => {
    guarded('watchList', lookAtList);
    guarded('watchConversation', lookAtConversation);
  };
  globals.__pageWatchInterval = window.setInterval(look, LOOK_EVERY_MS);
  look();
}
