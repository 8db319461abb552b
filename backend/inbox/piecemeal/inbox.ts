import {escapeHtml, text} from '../contents.ts';
import {SIGN_IN_PATH} from '../places.ts';
import type {StandOptions, StandState} from '../types.ts';
import {cards, clearCards} from './cards.ts';
import {
  addMessage,
  chat,
  closeConversation,
  openConversation,
  openOne,
  rebuildMessage,
} from './conversation.ts';
import {element} from './element.ts';
import {hidePieces, keepHidden} from './hiding.ts';
import {arrangeList, blink, firstRow, rebuildRow, restartList, startList} from './list.ts';
import {editor, newId, sendButton, startSending} from './sending.ts';
import {isSignedIn, later, lengthOf, options, save, setSession, state, take, takeStored} from './store.ts';

const page = element({class: 'page'});
const label = element({class: 'icon-tip'});

function showSeller() {
  const {id, name} = state.seller;
  const colon = options().variant === 'colon' ? '：' : ':';
  label.innerHTML = `<p>账号${colon} ${escapeHtml(name)}</p>`;
  document.body.prepend(label);
  (window as {aliId?: string}).aliId = id;
}

function leaveForSignIn() {
  delete (window as {aliId?: string}).aliId;
  page.remove();
  const host = location.host.replace(/^inbox\./, 'signin.');
  setTimeout(() => (isSignedIn() ? location.reload() : location.assign(`//${host}${SIGN_IN_PATH}`)), 300);
}

function conversationOf(cid: string) {
  const found = state.conversations.find(conversation => conversation.cid === cid);
  if (!found) throw new Error(`There is no conversation "${cid}".`);
  return found;
}

function receive(cid: string, words: string, side: 'left' | 'right' = 'left') {
  const conversation = conversationOf(cid);
  const content = text(words, options().translates ? `译文：${words}` : undefined);
  addMessage(conversation, {
    id: newId(),
    side,
    name: side === 'left' ? conversation.name : state.seller.name,
    time: Date.now(),
    ...content,
  });
}

function load(other: StandState) {
  take({log: state.log, ...other, options: {...state.options, ...other.options}});
  showSeller();
  closeConversation();
  clearCards();
  restartList();
}

function set(changes: Partial<StandOptions>) {
  state.options = {...state.options, ...changes};
  save();
  if (!isSignedIn()) return;
  showSeller();
  arrangeList(page);
  hidePieces();
}

/** As chatty as the real one, and not everything it says can be written as JSON. */
function startTalking() {
  const record: {self?: object} = {};
  record.self = record;
  let count = 0;
  setInterval(() => console.log('[im] heartbeat', ++count % 5 === 0 ? record : count), 100);
}

function keepDoing(name: 'rebuild' | 'blink', act: () => void) {
  const delay = lengthOf(name);
  if (delay === 0) return;
  setTimeout(() => {
    act();
    keepDoing(name, act);
  }, delay);
}

function startInbox() {
  const column = element({class: 'chat-column'});
  column.append(chat, editor, sendButton);
  page.append(column, cards);
  document.body.append(page);
  arrangeList(page);
  startSending();
  keepHidden();
  if (lengthOf('id') === 0) showSeller();
  else later('id', showSeller);
  hidePieces();

  later('list', () => {
    startList(conversation => {
      editor.value = '';
      openConversation(conversation);
    });
    later('open', () => {
      const first = firstRow();
      const {opensFirst, variant} = options();
      if (first && !openOne() && opensFirst && variant !== 'frame') openConversation(first, false);
    });
  });

  keepDoing('rebuild', () => {
    rebuildRow();
    rebuildMessage();
  });
  keepDoing('blink', blink);
}

export function start() {
  takeStored();
  window.stand = {
    load,
    set,
    receive,
    signIn: () => setSession(true),
    signOut: () => setSession(false),
    get log() {
      return state.log ?? [];
    },
  };
  startTalking();
  const reload = lengthOf('reload');
  if (reload > 0) setTimeout(() => location.reload(), reload);
  if (location.search === '?ticket') {
    // The login site may stand on another host and cannot set the cookie here. A later load must not use it again.
    history.replaceState(null, '', `${location.pathname}${location.hash}`);
    setSession(true);
  }
  if (!isSignedIn()) return leaveForSignIn();
  startInbox();
  const watch = setInterval(() => {
    if (isSignedIn()) return;
    clearInterval(watch);
    leaveForSignIn();
  }, 200);
}
