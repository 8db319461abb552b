import {createLane} from '@/onetalk/calls/lane';
import type {SessionMessage} from '@/onetalk/protocol';
import {sessionDetail, talkOf} from '@/testing/testInbox';
import {chances} from '../../../../backend/inbox/habits';
import {findReplies} from './findReplies';
import type {InquiryProgress, UnsentReply} from './progress';

jest.mock('./keptReplies', () => ({keepReply: () => undefined, dropKeptReply: () => undefined}));

const LOOK_MS = 500;
const GIVES_UP_MS = 15_000;
const LONGEST_POST_MS = 20_000;

/** Sends some replies to one buyer. Some never arrive, and some say the same. Gives those that are told wrongly. */
function sendReplies(seed: number): string[] {
  const chance = chances(seed);
  const progress = {unsentReplies: new Map(), uploads: createLane()} as unknown as InquiryProgress;
  const talk = talkOf('A', 1, 12);
  const written: UnsentReply[] = [];
  const arrived: string[] = [];
  const hasTemporaryIds = chance() < 0.5;
  const rebuilds = chance() < 0.5;

  /** While the page builds a message anew, that has neither id nor text. */
  const drawn = (message: SessionMessage) =>
    rebuilds && chance() < 0.15 ? {...message, messageId: '', content: ''} : message;
  const detail = () => sessionDetail('A', {messages: talk.map(drawn)});
  function pass(ms: number) {
    for (let left = ms; left > 0; left -= LOOK_MS) {
      jest.advanceTimersByTime(LOOK_MS);
      findReplies(detail(), progress);
    }
  }

  function arrive(content: string) {
    arrived.push(content);
    const messageId = `new ${arrived.length}`;
    const message = {...talkOf('A', 2, 2)[0]!, content, messageId};
    talk.push(message);
    if (!hasTemporaryIds) return;
    message.messageId = `local ${arrived.length}`;
    setTimeout(() => (message.messageId = messageId), chance() * 5000);
  }

  for (let count = 0; count < 6; count++) {
    const content = `text ${count > 0 && chance() < 0.2 ? count - 1 : count}`;
    const copy = {id: -count, content, _tempId: String(count), _status: 'sending'};
    const reply = {copy, to: {ali_inquirer_id: 'A'}, before: detail().shown} as UnsentReply;
    written.push(reply);
    progress.unsentReplies.set(copy._tempId, reply);
    if (chance() < 0.8) setTimeout(arrive, chance() * LONGEST_POST_MS, content);
    for (let waited = 0; waited < GIVES_UP_MS && !reply.own; waited += LOOK_MS) pass(LOOK_MS);
    if (!reply.own) reply.copy = {...reply.copy, _status: 'uncertain'};
    pass(chance() * 10_000);
  }
  pass(60_000);

  const countOf = (texts: string[], text: string) => texts.filter(other => other === text).length;
  const texts = written.map(({copy}) => copy.content);
  const uncertain = written.filter(({copy}) => copy._status).map(({copy}) => copy.content);
  return texts.filter(text => countOf(texts, text) !== countOf(arrived, text) + countOf(uncertain, text));
}

it('tells which of several replies have arrived, however late and under whatever ids', () => {
  jest.useFakeTimers();
  const wrong = Array.from({length: 200}, (_, seed) => seed).filter(seed => sendReplies(seed).length > 0);
  jest.useRealTimers();
  expect(wrong).toEqual([]);
});
