import {SESSION_COOKIE, STATE_KEY} from '../places.ts';
import type {
  Choice,
  Delay,
  Delays,
  Habits,
  PiecemealOptions,
  StandConversation,
  StandState,
} from '../types.ts';

type Timed =
  | keyof Delays
  | 'piece'
  | 'lag'
  | 'translation'
  | 'post'
  | 'upload'
  | 'rebuild'
  | 'sync'
  | 'temporaryId'
  | 'mark'
  | 'blink';

const DELAYS: Record<Timed, Delay> = {
  list: 800,
  fetch: 150,
  open: [250, 450],
  card: 300,
  older: 250,
  panel: 300,
  id: 0,
  reload: 0,
  piece: [150, 450],
  lag: [200, 800],
  translation: [400, 900],
  post: [100, 600],
  upload: 1000,
  rebuild: [400, 1600],
  sync: [500, 2500],
  temporaryId: 0,
  mark: 0,
  blink: 0,
};

const OTHERS: Pick<PiecemealOptions, 'opensFirst' | 'seed'> &
  Pick<Habits, 'rowsAtOnce' | 'messagesAtOnce' | 'opens'> = {
  opensFirst: true,
  seed: 1,
  rowsAtOnce: 30,
  messagesAtOnce: 20,
  opens: 'newestFirst',
};

export let state: StandState;

export const options = () => ({...OTHERS, ...state.options});

export const save = () => sessionStorage.setItem(STATE_KEY, JSON.stringify(state));

function plainConversation(number: number): StandConversation {
  const name = `Buyer ${number}`;
  const html = `<div class="session-rich-content text">Hello from ${name}</div>`;
  return {
    cid: `c${number}`,
    id: `id-${number}`,
    name,
    card: {
      company: `${name} Ltd`,
      email: `buyer${number}@example.com`,
      registered: '2022-05-06',
      tags: [],
      country: '法国',
      flag: 'fr',
    },
    messages: [{id: `c${number}-1`, side: 'left', type: 1, time: Date.UTC(2026, 0, 4), name, html}],
  };
}

export function take(given: StandState) {
  state = {...given, conversations: [...given.conversations]};
  for (let number = state.conversations.length + 1; number <= (state.rows ?? 0); number++)
    state.conversations.push(plainConversation(number));
  save();
}

/** Only a stored state can have chosen this page. */
export function takeStored() {
  const stored: StandState = JSON.parse(sessionStorage.getItem(STATE_KEY)!);
  // Another seed for each load: with the same one, a load that happens to end too soon would end so every time.
  take({...stored, options: {...stored.options, seed: (stored.options?.seed ?? OTHERS.seed) + 1}});
}

const draws: Record<string, number> = {};

/**
 * From 0 to 1. Each kind has its own sequence: a page's third opening goes the same way whatever else happened by then.
 */
function draw(kind: string): number {
  draws[kind] = (draws[kind] ?? 0) + 1;
  let hash = 0;
  for (const sign of `${options().seed} ${kind} ${draws[kind]}`) {
    hash = Math.imul(hash ^ sign.charCodeAt(0), 0x5bd1e995);
    hash ^= hash >>> 15;
  }
  return (hash >>> 0) / 2 ** 32;
}

export const chooses = (choice: Choice) => options().always?.[choice] ?? draw(choice) < 0.5;

export const upTo = (most: number) => Math.floor(draw('number') * most);

export const oneOf = <Item>(items: Item[]): Item | undefined => items[upTo(items.length)];

export function lengthOf(name: Timed): number {
  const delay = options()[name] ?? DELAYS[name];
  if (typeof delay === 'number') return delay;
  return delay[0] + draw(name) * (delay[1] - delay[0]);
}

export const later = (name: Timed, act: () => void) => setTimeout(act, lengthOf(name));

export const isSignedIn = () =>
  document.cookie.split('; ').some(item => item.startsWith(`${SESSION_COOKIE}=`));

export function setSession(isOn: boolean) {
  document.cookie = `${SESSION_COOKIE}=1; path=/; max-age=${isOn ? 86_400 : 0}`;
}
