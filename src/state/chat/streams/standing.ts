/** Where the answer stream of a chat stands. */
export type Standing =
  /** Nothing is asked for. */
  | 'idle'
  /** A request is being made, or has no answer yet. */
  | 'opening'
  | 'open'
  /** The same as "opening", to go on with an answer that was cut off. */
  | 'reopening'
  /** The connection brought nothing any more. Another one is being put in its place, and the answer counts as going on. */
  | 'silent'
  /** The connection broke. The next attempt follows after a pause. */
  | 'resuming'
  /** Nobody answered any attempt. The rest is asked for when somebody is there. */
  | 'lost'
  /** Let go in favour of other chats. It gets its turn again. */
  | 'parked'
  /** The app is in the background. */
  | 'suspended';

/** What happens to an answer stream. */
export type Happening =
  /** The user asks something new. */
  | 'asked'
  /** The rest of an answer is wanted. */
  | 'followed'
  | 'opened'
  /** Nothing came for too long. */
  | 'quiet'
  | 'broke'
  | 'unanswered'
  /** Nothing more will come: it has ended, was refused, or is not wanted any more. */
  | 'over'
  | 'crowdedOut'
  /** The app goes to the background, and comes back. */
  | 'left'
  | 'returned';

type Ways = Partial<Record<Happening, Standing>>;

const WAITING: Ways = {asked: 'opening', followed: 'reopening', over: 'idle', left: 'suspended'};
// Who wants the rest of an answer that is on its way gets it already.
const CONNECTED: Ways = {
  asked: 'opening',
  quiet: 'silent',
  broke: 'resuming',
  unanswered: 'lost',
  over: 'idle',
  left: 'suspended',
};

const NEXT: Readonly<Record<Standing, Ways>> = {
  idle: {asked: 'opening', followed: 'opening', unanswered: 'lost', left: 'suspended'},
  // Not crowded out: nobody knows yet whether the server has the question.
  opening: {...CONNECTED, opened: 'open'},
  reopening: {...CONNECTED, opened: 'open'},
  open: {...CONNECTED, crowdedOut: 'parked'},
  silent: {...CONNECTED, opened: 'open'},
  resuming: WAITING,
  lost: WAITING,
  parked: WAITING,
  suspended: {returned: 'parked', over: 'idle'},
};

/** Where a stream stands after something has happened; nothing when that changes nothing. */
export const nextStanding = (standing: Standing, happening: Happening): Standing | undefined =>
  NEXT[standing][happening];

export const isConnected = (standing: Standing): boolean => 'broke' in NEXT[standing];

const INTERRUPTED: ReadonlySet<Standing> = new Set(['reopening', 'resuming', 'lost', 'parked', 'suspended']);

/** What is still to come of an answer does not come at present. It is asked for, or will be. */
export const isInterrupted = (standing: Standing): boolean => INTERRUPTED.has(standing);
