import {takeAnswer} from './takeAnswer';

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
