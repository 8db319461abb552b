import {text} from '../contents.ts';
import {STATE_KEY} from '../places.ts';
import type {Delays, Piece, StandConversation, StandMessage, StandOptions, StandState} from '../types.ts';

const USUAL: StandOptions = {
  list: 800,
  fetch: 150,
  open: 400,
  card: 300,
  older: 250,
  panel: 300,
  id: 0,
  reload: 0,
  hide: [],
};

export let state: Required<StandState>;

export const options = (): StandOptions => ({...USUAL, ...state.options});
/** How long this takes the page this time. */
export function delayOf(name: keyof Delays): number {
  const delay = options()[name];
  if (typeof delay === 'number') return delay;
  const [least, most] = delay;
  return least + Math.random() * (most - least);
}

export const shows = (piece: Piece) => !options().hide.includes(piece);

function plainConversation(row: number): StandConversation {
  const name = `Buyer ${row}`;
  const time = Date.UTC(2026, 0, 1) - row * 3_600_000;
  return {
    cid: `c${row}`,
    id: `b${row}`,
    name,
    messages: [{id: `c${row}-1`, side: 'left', name, time, ...text(`Hello from ${name}`)}],
  };
}

export function takeState(given: StandState): void {
  const conversations = [...given.conversations];
  while (conversations.length < (given.rows ?? 0))
    conversations.push(plainConversation(conversations.length + 1));
  state = {rows: 0, options: {}, coming: [], log: [], ...given, conversations};
  save();
}

export function restoreState(otherwise: StandState): void {
  const stored = sessionStorage.getItem(STATE_KEY);
  takeState(stored ? (JSON.parse(stored) as StandState) : otherwise);
}

export function save(): void {
  sessionStorage.setItem(STATE_KEY, JSON.stringify(state));
}

const listeners: (() => void)[] = [];

/** Draws now, and again after every change of the state. */
export function keepDrawn(draw: () => void): void {
  listeners.push(draw);
  draw();
}

export function changed(): void {
  save();
  for (const draw of listeners) draw();
}

/** A conversation that gets or sends a message moves to the top. */
export function addMessage(
  to: StandConversation,
  side: 'left' | 'right',
  content: {html: string},
): StandMessage {
  const name = side === 'left' ? to.name : state.seller.name;
  const time = Date.now();
  const message = {id: `${to.cid}-${time}-${to.messages.length}`, side, name, time, type: 1, ...content};
  to.messages.push(message);
  to.time = time;
  if (side === 'left') to.unread = (Number(to.unread) || 0) + 1;
  state.conversations = [to, ...state.conversations.filter(other => other !== to)];
  changed();
  return message;
}

export function receive(cid: string, html: string, side: 'left' | 'right' = 'left'): void {
  const conversation = state.conversations.find(other => other.cid === cid);
  if (!conversation) throw new Error(`There is no conversation "${cid}".`);
  addMessage(conversation, side, {html});
}
