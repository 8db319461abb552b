import {escapeHtml} from '../contents.ts';
import type {StandState} from '../types.ts';
import {buyerCards} from './cards.ts';
import {chat} from './chat.ts';
import {installControls} from './controls.ts';
import {element} from './dom.ts';
import {editor} from './editor.ts';
import {conversationList} from './list.ts';
import {addressOf, isSignedIn} from './session.ts';
import {delayOf, keepDrawn, options, receive, shows, state} from './state.ts';
import {transferLink} from './transfer.ts';

const TO_SIGN_IN_MS = 300;
const NEWS_EVERY_MS = 150_000;
const CHATTER_EVERY_MS = 100;

function nameSeller(bar: HTMLElement): void {
  keepDrawn(() => {
    const colon = options().variant === 'colon' ? '：' : ': ';
    const label = `<div class="icon-tip"><p>账号${colon}${escapeHtml(state.seller.name)}</p></div>`;
    bar.innerHTML = shows('label') ? label : '';
    Object.assign(window, {aliId: state.seller.id});
  });
}

function accountLabel(): HTMLElement {
  const bar = element('<header></header>');
  const delay = delayOf('id');
  if (delay > 0) setTimeout(() => nameSeller(bar), delay);
  else nameSeller(bar);
  return bar;
}

/** The real page writes to its console all the time, also records that JSON cannot hold. */
function chatter(): void {
  let beat = 0;
  setInterval(() => {
    const connection: Record<string, unknown> = {beat: ++beat};
    if (beat % 5 === 0) connection.self = connection;
    console.debug('[im] heartbeat', connection);
  }, CHATTER_EVERY_MS);
}

function letBuyersWrite(): void {
  setInterval(() => {
    const next = state.coming.shift();
    if (next) receive(next.cid, next.html);
  }, NEWS_EVERY_MS);
}

export function start(first: StandState): void {
  installControls(first);
  if (!isSignedIn()) {
    setTimeout(() => location.replace(addressOf('signin')), TO_SIGN_IN_MS);
    return;
  }
  const main = element('<main></main>');
  const historyPlace = element('<div></div>');
  main.append(chat(transferLink(historyPlace)), editor(), historyPlace);
  document.body.className = 'inbox';
  document.body.append(accountLabel(), conversationList(), main, buyerCards());
  chatter();
  letBuyersWrite();
  const reload = delayOf('reload');
  if (reload > 0) setTimeout(() => location.reload(), reload);
}
