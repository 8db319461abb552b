import type {StandConversation} from '../types.ts';
import {changed, delayOf, state} from './state.ts';

const READ_AFTER_MS = 300;

/** Whose conversation each piece of the page shows. After a click they follow one by one. */
const shownIn: {list?: string; chat?: string; card?: string; behaviour?: string} = {};
let steps: number[] = [];

export function conversationIn(piece: keyof typeof shownIn): StandConversation | undefined {
  const cid = shownIn[piece];
  return cid === undefined ? undefined : state.conversations.find(conversation => conversation.cid === cid);
}

export function openConversation(conversation: StandConversation): void {
  const {cid} = conversation;
  if (cid === undefined) return;
  window.setTimeout(() => {
    conversation.unread = 0;
    changed();
  }, READ_AFTER_MS);
  if (cid === shownIn.list) return;

  const show = (piece: keyof typeof shownIn) => {
    shownIn[piece] = cid;
    changed();
  };
  show('list');
  location.replace(`#/chat/${encodeURIComponent(cid)}`);
  steps.forEach(clearTimeout);
  const open = delayOf('open');
  const card = delayOf('card');
  steps = (['chat', 'card', 'behaviour'] as const).map((piece, at) =>
    window.setTimeout(() => show(piece), open + at * card),
  );
}
