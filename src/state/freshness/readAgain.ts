const MINUTE_MS = 60_000;
/** Shorter than a question asked on another device, or in the window beside this one. */
const GLANCE_MS = 5000;

/** What happens here that makes a held fact doubtful. */
export type Moment =
  | 'returned'
  /** The backend has refused something for lack of points. */
  | 'pointsRefused'
  /** Points may have gone or come: an answer has ended or paused, they paid for something, or a till shows a code. */
  | 'charged'
  /** The user's points are found to be more or fewer than before. A team's are his, too. */
  | 'balanceMoved'
  /** A notice of a reward has come. */
  | 'rewardNoticed'
  /** An action of the team or on an invitation was refused. */
  | 'teamRefused'
  /** A change of the team was refused: whom it was for has left, or the seats are taken. */
  | 'teamChangeRefused'
  /** An answer is finished, stopped or failed. One whose rest is still being fetched has not ended. */
  | 'answerEnded'
  | 'membershipCentreOpened'
  | 'shareLinksOpened'
  | 'teamOpened';

interface Rule {
  at: readonly Moment[];
  /** After a shorter absence a return reads nothing. */
  awayForMs?: number;
  /** Read only while a screen shows it, and otherwise as soon as one does. */
  whileShown?: true;
}

/**
 * Which fact is read again at which moment, because it may have changed elsewhere: on the user's other devices,
 * in another tab, by a colleague. This is the only place for such a rule.
 * What could not be read is asked for again by `questions.ts` and, where a screen says so, by `useRetryByItself.ts`.
 * The labels of times and days follow `core/clock.ts`.
 */
export const READ_AGAIN = {
  /** Whoever was removed from his team sees his own. */
  balance: {
    at: ['returned', 'charged', 'pointsRefused', 'rewardNoticed', 'teamRefused', 'membershipCentreOpened'],
  },
  /** Plans and packages with their prices. Both are read before an order, too. */
  offers: {at: ['returned', 'membershipCentreOpened'], whileShown: true},
  /** Also in growing pauses after its dialog has closed, until it is decided. */
  openPayment: {at: ['returned']},
  /** Invitation, team, role and rights. Whoever was removed at his work pays for himself from then on. */
  ownRecord: {at: ['returned', 'charged', 'pointsRefused', 'teamRefused']},
  openChat: {at: ['returned', 'answerEnded']},
  /** One chat's title and counts. */
  chatRow: {at: ['answerEnded']},
  /** The day whose chats and files the platform's staff see on a phone. */
  staffDay: {at: ['returned']},
  chatList: {at: ['returned'], awayForMs: GLANCE_MS, whileShown: true},
  files: {at: ['returned', 'answerEnded'], awayForMs: GLANCE_MS, whileShown: true},
  openReport: {at: ['returned', 'answerEnded'], awayForMs: GLANCE_MS},
  /** An answer finds companies, and unlocks their addresses. */
  customers: {at: ['returned', 'answerEnded'], awayForMs: GLANCE_MS},
  /** The customers behind the newest, too. */
  wholeBook: {at: ['returned'], awayForMs: GLANCE_MS, whileShown: true},
  /** Which customers have a tag, and how many. Only the whole book tells, and it can be long. */
  taggedCustomers: {at: ['returned'], awayForMs: MINUTE_MS, whileShown: true},
  tags: {at: ['returned'], awayForMs: GLANCE_MS, whileShown: true},
  favorites: {at: ['returned'], awayForMs: GLANCE_MS, whileShown: true},
  openInquiry: {at: ['returned']},
  mailboxes: {at: ['returned'], awayForMs: GLANCE_MS, whileShown: true},
  openMailFolder: {at: ['returned'], awayForMs: MINUTE_MS},
  shareLinks: {at: ['returned', 'shareLinksOpened'], awayForMs: GLANCE_MS, whileShown: true},
  /** With what each has used. */
  teamMembers: {
    at: ['returned', 'balanceMoved', 'teamOpened', 'teamChangeRefused'],
    awayForMs: GLANCE_MS,
    whileShown: true,
  },
  /** Seats and points. */
  teamFigures: {at: ['returned', 'balanceMoved', 'teamChangeRefused'], awayForMs: GLANCE_MS},
  /** Other staff decide them, too. */
  applications: {at: ['returned'], awayForMs: GLANCE_MS},
  versions: {at: ['returned'], awayForMs: 60 * MINUTE_MS},
  announcement: {at: ['returned'], awayForMs: 60 * MINUTE_MS},
} as const satisfies Readonly<Record<string, Rule>>;

export type Fact = keyof typeof READ_AGAIN;
export const ruleOf = (fact: Fact): Rule => READ_AGAIN[fact];
