import {createQuestions, takeAnswer} from './questions';

it.each([
  ['an answer', () => Promise.resolve('answer'), false, ['answer']],
  ['a failure', () => Promise.reject('failure'), false, ['failure']],
  ['no answer after the clean-up', () => Promise.resolve('answer'), true, []],
  ['no failure after the clean-up', () => Promise.reject('failure'), true, []],
])('takes %s', async (_case, ask, isCleanedUp, expected) => {
  const taken: unknown[] = [];
  const take = (value: unknown) => taken.push(value);
  const cleanUp = takeAnswer(ask(), take, take);
  if (isCleanedUp) cleanUp();
  await Promise.resolve();
  expect(taken).toEqual(expected);
});

describe('an answer that comes late', () => {
  let user: string;
  let questions: ReturnType<typeof createQuestions>;
  const later = {data: 'later'};

  it.each([
    ['counts when nothing has happened', () => undefined, true],
    ['does not count for another user', () => void (user = 'other'), false],
    ['does not count after a change by the user', () => questions.outdate('tags'), false],
    [
      'does not count after that to a later question',
      () => questions.ask('tags', Promise.resolve(later)),
      false,
    ],
    ['counts after a later refusal', () => questions.ask('tags', Promise.resolve({data: undefined})), true],
    ['counts after that to another question', () => questions.ask('chats', Promise.resolve(later)), true],
  ])('%s', async (_case, happen, counts) => {
    user = 'one';
    questions = createQuestions(() => user);
    const request = Promise.withResolvers<{data: string}>();
    const answer = questions.ask('tags', request.promise);
    await happen();
    request.resolve({data: 'late'});
    expect(await answer).toEqual(counts ? {data: 'late'} : undefined);
  });
});
