import {browserStorage} from '@/core/storage/adapters/storedText';
import {breakpoints} from '@/ui/designTokens';
import {currentEntry} from '../router/pageEntry';
import type {SimpleRouter} from '../router/SimpleRouter';

/** What is open somewhere, with all that it takes to open it again. It is stored as JSON. */
export interface OpenThing {
  /** Tells it from others that can be open there. Empty while nothing is. */
  key: string;
  /** Nothing has been opened on the page yet. Whoever comes back to this has closed something, which is no new step. */
  isFirst?: boolean;
}

/** A part of the page that can have something open. */
export interface OpenPart {
  /** No store holds it while the page is away, so the next visit finds what was left there. */
  isPagesOwn?: boolean;
  current(): OpenThing;
  show(thing: OpenThing): void;
}

/** Where the user stands on each page, kept for every entry of this tab's history. */
export interface Places {
  /** What this entry holds under a name, or else what was last left under it. */
  read(name: string): unknown;
  write(name: string, value: unknown): void;
  /** What stands on the page stays as it is while the history moves, until the returned function is called. */
  keep(name: string): () => void;
  /**
   * Lets an entry open again what it had open, from now until the returned function is called. On the way to a new one
   * only the store knows what the user has opened since.
   */
  follow(name: string, part: OpenPart): () => void;
  /**
   * Something else is open now. What the user opened is a step in the history. What came by itself is none, nor what
   * has taken the place of the thing before.
   */
  noteOpened(name: string, isInPlaceOf: (before: OpenThing) => boolean): void;
  /** Whether Back leads to where the user opened what he sees. */
  canStepBack(): boolean;
  /** Follows the history until the returned function is called. */
  listen(): () => void;
}

interface Entry {
  behind?: string;
  /** How wide the window was when the user went on from here. */
  wasWide?: boolean;
  values: Record<string, unknown>;
}

interface Book {
  userId: string;
  entries: Record<string, Entry>;
  lastLeft: Record<string, unknown>;
}

const STORED_AS = 'places';
/** Nobody goes back further than this, and each entry may hold a whole record. */
const MOST_ENTRIES = 50;
const WRITE_DELAY_MS = 300;

const isWide = () => window.innerWidth >= breakpoints.tablet;

function readBook(userId: string): Book {
  try {
    const stored = JSON.parse(browserStorage('sessionStorage')?.getItem(STORED_AS) ?? 'null') as Book | null;
    if (stored?.userId === userId) return stored;
  } catch (failure) {
    console.warn('[places] Failed to read what was open:', failure);
  }
  return {userId, entries: {}, lastLeft: {}};
}

/** Who signs out begins anew, and nobody else finds out what was open. Whose session only ends finds it again. */
export const forgetPlaces = (): void => browserStorage('sessionStorage')?.removeItem(STORED_AS);

export function createPlaces(router: SimpleRouter, userId: string): Places {
  const book = readBook(userId);
  const parts = new Map<string, OpenPart>();
  const kept = new Set<string>();
  let isListening = false;
  const whereabouts = () => ({...currentEntry(), page: router.getCurrentRoute()});
  let here = whereabouts();
  /** Since the entry was made. */
  let hasUserActed = false;
  let wasWide = isWide();
  let writeTimer: ReturnType<typeof setTimeout> | undefined;

  const entryOf = ({entry, behind}: typeof here) => (book.entries[entry] ??= {behind, values: {}});
  const heldHere = (name: string) => entryOf(here).values[name];

  function store(): void {
    clearTimeout(writeTimer);
    writeTimer = undefined;
    for (const old of Object.keys(book.entries).slice(0, -MOST_ENTRIES)) delete book.entries[old];
    try {
      browserStorage('sessionStorage')?.setItem(STORED_AS, JSON.stringify(book));
    } catch (failure) {
      console.warn('[places] Failed to store what is open:', failure);
    }
  }

  function write(name: string, value: unknown): void {
    entryOf(here).values[name] = value;
    book.lastLeft[name] = value;
    if (isListening) writeTimer ??= setTimeout(store, WRITE_DELAY_MS);
  }

  function followHistory(): void {
    const before = here;
    here = whereabouts();
    if (here.entry === before.entry) return;
    const isNew = book.entries[here.entry] === undefined;
    entryOf(before).wasWide = isWide();
    hasUserActed = false;
    for (const name of kept) write(name, book.lastLeft[name]);
    // The page that is being left is still there, and hears nothing of where the user goes.
    for (const [name, part] of here.page === before.page ? parts : []) {
      const held = isNew ? undefined : (heldHere(name) as OpenThing | undefined);
      if (!held) write(name, part.current());
      else if (held.key !== part.current().key) part.show(held);
    }
  }

  return {
    read: name => heldHere(name) ?? book.lastLeft[name],
    write,

    keep(name) {
      kept.add(name);
      return () => void kept.delete(name);
    },

    follow(name, part) {
      parts.set(name, part);
      const wanted = (heldHere(name) ?? (part.isPagesOwn && book.lastLeft[name])) as OpenThing | undefined;
      if (wanted && wanted.key !== part.current().key) part.show(wanted);
      else write(name, part.current());
      return () => {
        if (parts.get(name) === part) parts.delete(name);
      };
    },

    noteOpened(name, isInPlaceOf) {
      const now = parts.get(name)?.current();
      const held = heldHere(name) as OpenThing | undefined;
      if (!now) return;
      const isStep = held && held.key !== now.key && hasUserActed && !isInPlaceOf(held);
      const behind = here.behind === undefined ? undefined : book.entries[here.behind]?.values[name];
      if (!isStep) write(name, now);
      else if (!now.isFirst) router.navigate(router.getCurrentRoute(), {isStep: true});
      // Who closes a thing is back where he opened it.
      else if ((behind as OpenThing | undefined)?.key === now.key) router.goBack();
      else write(name, now);
    },

    canStepBack() {
      const behind = here.behind === undefined ? undefined : book.entries[here.behind];
      // In a wide window a list stands beside what is open. Who has made it narrow since looks for that list.
      return behind !== undefined && !(behind.wasWide && !isWide());
    },

    listen() {
      isListening = true;
      const noteAct = () => {
        hasUserActed = true;
      };
      // A window of another form shows other things, none of which the user has opened.
      const followSize = () => {
        if (wasWide !== isWide()) hasUserActed = false;
        wasWide = isWide();
      };
      const events = ['click', 'keydown'] as const;
      for (const event of events) window.addEventListener(event, noteAct, true);
      window.addEventListener('resize', followSize, true);
      window.addEventListener('pagehide', store);
      const stopFollowing = router.addListener(followHistory);
      followHistory();
      return () => {
        for (const event of events) window.removeEventListener(event, noteAct, true);
        window.removeEventListener('resize', followSize, true);
        window.removeEventListener('pagehide', store);
        stopFollowing();
        clearTimeout(writeTimer);
        isListening = false;
      };
    },
  };
}
