import type {SessionMessage} from '@/onetalk/protocol';
import {sessionDetail, talkOf} from '@/testing/testInbox';
import {chances} from '../../../../backend/inbox/habits';
import type {Reply} from './keptReplies';
import {matchReplies} from './matchReplies';

const LOOK_MS = 500;
const GIVES_UP_MS = 15_000;
const STAYS_MS = 3000;
const LONGEST_POST_MS = 20_000;
const COURSES = 400;

interface Written {
  text: string;
  /** The last time. */
  sentAt: number;
}

/**
 * Sends some replies to one buyer, of which some never arrive, while the buyer, an automatic reply and the seller's other
 * devices write, too. Gives the texts of which the app says anything but the truth.
 */
function converse(seed: number): string[] {
  const chance = chances(seed);
  const isDrawn = (part: number) => chance() < part;
  const hasTemporaryIds = isDrawn(0.5);
  let rebuilds = isDrawn(0.5);
  const showsNewestFirst = isDrawn(0.5);
  const talk = talkOf('A', 1, 12);
  const arrivals = new Map<SessionMessage, number>();
  const written = new Map<number, Written>();
  let replies: Reply[] = [];
  let isInPieces = false;
  /** The page shows another conversation, and of this one only the last message, in its row. */
  let isElsewhere = false;

  /** While the page builds a message anew, that has neither id nor text. */
  const drawn = (message: SessionMessage) =>
    rebuilds && isDrawn(0.15)
      ? {...message, messageId: '', content: '', contentType: 'text' as const}
      : message;
  function look() {
    const last = talk.at(-1)!;
    if (isElsewhere) {
      if (last.role === 'SELLER') replies = matchReplies(replies, {messages: [last], isComing: true});
      return;
    }
    const messages = talk.map(drawn);
    const pieces = showsNewestFirst ? messages.slice(-3) : messages.slice(0, -2);
    replies = matchReplies(replies, sessionDetail('A', {messages: isInPieces ? pieces : messages}));
  }
  function pass(ms: number) {
    for (let left = ms; left > 0; left -= LOOK_MS) {
      jest.advanceTimersByTime(LOOK_MS);
      look();
    }
  }

  function add(content: string, role: SessionMessage['role'] = 'SELLER') {
    const message = {...talkOf('A', 2, 2)[0]!, role, content, messageId: `new ${talk.length} ${Date.now()}`};
    if (content === 'picture') Object.assign(message, {content: '', contentType: 'image'});
    talk.push(message);
    if (role === 'SELLER') arrivals.set(message, Date.now());
    return message;
  }
  function arrive(text: string) {
    const message = add(text);
    const {messageId} = message;
    if (hasTemporaryIds) {
      message.messageId = `local ${messageId}`;
      setTimeout(() => (message.messageId = messageId), chance() * 5000);
    }
    const takeBack = () => {
      talk.splice(talk.indexOf(message), 1);
      arrivals.delete(message);
    };
    if (isDrawn(0.1)) setTimeout(takeBack, 1000 + chance() * 10_000);
  }

  function send(text: string, at = Date.now()) {
    isElsewhere = false;
    look();
    written.set(at, {text, sentAt: Date.now()});
    const before = talk.map(({messageId}) => messageId);
    const isPicture = text === 'picture' || undefined;
    replies = [...replies.filter(reply => reply.at !== at), {text, isPicture, at, before}];
    if (isDrawn(0.75)) setTimeout(arrive, 1 + chance() * LONGEST_POST_MS, text);
    const isSought = () => replies.some(reply => reply.at === at && !reply.own);
    for (let waited = 0; waited < GIVES_UP_MS && isSought(); waited += LOOK_MS) {
      if (waited === STAYS_MS) isElsewhere = isDrawn(0.4);
      pass(LOOK_MS);
    }
  }

  function restart() {
    isElsewhere = false;
    replies = JSON.parse(JSON.stringify(replies));
    isInPieces = true;
    pass(3000);
    isInPieces = false;
    look();
  }

  const pick = <Item>(items: readonly Item[]): Item | undefined => items[Math.floor(chance() * items.length)];
  const anyText = () => pick([...written.values()])?.text ?? 'Hello';
  const pickUncertain = () => pick(replies.filter(({own}) => !own));
  const steps = [
    () => send(`text ${written.size}`),
    () => send(`text ${written.size}`),
    () => send(anyText()),
    () => send('picture'),
    () => add('We are closed today'),
    // On another device.
    () => add(anyText()),
    () => add(anyText(), 'BUYER'),
    restart,
    () => {
      look();
      const reply = pickUncertain();
      if (reply) send(written.get(reply.at)!.text, reply.at);
    },
    () => {
      const reply = pickUncertain();
      if (!reply) return;
      replies = replies.filter(other => other !== reply);
      written.delete(reply.at);
    },
  ];
  for (let count = 0; count < 12; count++) {
    pick(steps)!();
    pass(chance() * 10_000);
  }
  isElsewhere = false;
  pass(60_000);
  rebuilds = false;
  look();

  const textOf = ({content, contentType}: SessionMessage) => (contentType === 'image' ? 'picture' : content);
  /** Of the replies with this text, those that no message stands for: each came after its reply was sent. */
  function missing(text: string): number {
    const free = [...arrivals].filter(([message]) => textOf(message) === text).map(([, time]) => time);
    const sent = [...written.values()].filter(reply => reply.text === text).map(({sentAt}) => sentAt);
    let count = 0;
    for (const time of sent.sort((one, other) => other - one)) {
      const place = free.findIndex(arrival => arrival > time);
      if (place < 0) count++;
      else free.splice(place, 1);
    }
    return count;
  }
  const texts = [...new Set([...written.values()].map(({text}) => text))];
  const isSentTwice = ({own}: Reply) => own && !talk.some(({messageId}) => messageId === own.id);
  return texts.filter(text => {
    const left = replies.filter(reply => reply.text === text);
    return left.filter(({own}) => !own).length !== missing(text) || left.some(isSentTwice);
  });
}

it('tells which of several replies have arrived, whoever else writes, however late and under whatever ids', () => {
  jest.useFakeTimers();
  const wrong = Array.from({length: COURSES}, (_, seed) => [seed, converse(seed)] as const);
  jest.useRealTimers();
  expect(wrong.filter(([, texts]) => texts.length > 0)).toEqual([]);
});

it('knows a picture again that the page has lacked after a reload, and takes it for no other', () => {
  const talk = talkOf('A', 1, 2);
  const own = {...talk[1]!, contentType: 'image' as const, content: '', messageId: 'shown'};
  const picture = {text: '', isPicture: true};
  const replies: Reply[] = [
    {...picture, at: 1, before: ['A2'], own: {id: 'shown', since: Date.now()}},
    // Sent while the other one had a temporary id.
    {...picture, at: 2, before: ['A2', 'temporary']},
  ];
  const lacking = matchReplies(replies, sessionDetail('A', {messages: talk}));
  expect(lacking.map(reply => reply.own?.id)).toEqual([undefined, undefined]);
  const whole = matchReplies(lacking, sessionDetail('A', {messages: [...talk, own]}));
  expect(whole.map(reply => reply.own?.id)).toEqual(['shown', undefined]);
});

it('knows a picture by its id, whatever the clock says by which the page dates it', () => {
  const picture = {...talkOf('A', 2, 2)[0]!, contentType: 'image' as const, messageId: 'shown'};
  const messages = [...talkOf('A', 1, 2), {...picture, time: String(Date.now())}];
  const reply = {text: '', isPicture: true, at: 1, sentAt: 1, before: ['A2'], own: {id: 'shown', since: 1}};
  expect(matchReplies([reply], sessionDetail('A', {messages}))).toEqual([]);
});

/** Gives those of the texts that no message stands for. */
function unseenOf(texts: string[], messages: (Partial<SessionMessage> | string)[], isRow = false): string[] {
  const [, own] = talkOf('A', 1, 2);
  const shown = messages.map((message, at) => ({
    ...own!,
    messageId: `shown ${at}`,
    ...(typeof message === 'string' ? {content: message} : message),
  }));
  const replies: Reply[] = texts.map((text, at) => ({text, at, before: ['A2']}));
  const talk = isRow
    ? {messages: shown.map(({time: _time, ...message}) => message), isComing: true}
    : sessionDetail('A', {messages: [...talkOf('A', 1, 2), ...shown]});
  return matchReplies(replies, talk).flatMap(({own: found, text}) => (found ? [] : text));
}

it.each([
  ['named', ['Price 5 😊'], ['Price 5 [微笑]'], []],
  ['named in part', ['1️⃣ DN50 ❤️ 👍🏽'], ['[1] DN50 ❤ 👍'], []],
  ['missing in part', ['Price 5 ✅ 🤝'], ['Price 5 ✅'], []],
  ['named alone', ['👍'], ['[强]'], []],
  ['others', ['OK 👍', '👍'], ['OK 👎', '👎'], ['OK 👍', '👍']],
  ['those of the first of two', ['OK 👍', 'OK 👎'], ['OK 👍'], ['OK 👎']],
  ['none, where he has written brackets', ['OK [15 days]'], ['OK [20 days]'], ['OK [15 days]']],
  ['none in a video', ['👍'], [{content: '[VIDEO]', contentType: 'video' as const}], ['👍']],
])('knows a reply whose signs the page shows as %s', (_case, texts, messages, unseen) => {
  expect(unseenOf(texts, messages)).toEqual(unseen);
});

it('takes no picture, which a row only names, for a sign', () => {
  expect(unseenOf(['👍', 'OK 👍'], ['[图片]'], true)).toEqual(['👍', 'OK 👍']);
  expect(unseenOf(['OK 👍'], ['OK [强]'], true)).toEqual([]);
});

it('does not take a message for another reply once its own is long known', () => {
  const messages = [...talkOf('A', 1, 2), {...talkOf('A', 2, 2)[0]!, messageId: 'shown', content: 'OK [强]'}];
  let replies: Reply[] = [
    {text: 'OK 👎', at: 1, before: ['A2']},
    {text: 'OK 👍', at: 2, before: ['A2'], own: {id: 'shown', since: 1}},
  ];
  for (const _look of ['first', 'second']) replies = matchReplies(replies, sessionDetail('A', {messages}));
  expect(replies[0]).toEqual({text: 'OK 👎', at: 1, before: ['A2']});
});
